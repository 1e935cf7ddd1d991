using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Reads lists of parts and tells of every mistake in them.</summary>
internal sealed class PartReader(Palette palette, SourceFile file)
{
    private static readonly ObjectReader Reader = new();

    public Part[] Read(JsonValue? list)
    {
        var parts = new List<Part>();
        foreach (var json in list?.AsList() ?? [])
        {
            file.Try(() => parts.Add(ReadPart(json)));
        }

        return [.. parts];
    }

    private Part ReadPart(JsonValue json)
    {
        var part = Reader.Read<Part>(FarCheck.Pass(json));
        part.Json = json;
        _ = json["shape"];
        if (part.Paint != Part.Unseen && palette.Find(part.Paint) is null)
        {
            throw palette.Fault ?? json["paint"].Error($"There is no paint '{part.Paint}': it is no name from content/paints.json and no #RRGGBB.");
        }

        if (part.FindMistake() is { } mistake)
        {
            throw json.Error(mistake);
        }

        return part;
    }
}
