using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Reads level files and tells of every mistake in them.</summary>
internal static class LevelReader
{
    private static readonly ObjectReader Reader = new();

    public static LevelSource Read(SourceFile file, ModelShelf models, IReadOnlyDictionary<string, EntityTemplate> templates)
    {
        var parts = new PartReader(models.Palette, file);
        var level = new LevelSource();
        Reader.Fill(level, file.Json, "guid", "pieces", "markings", "models", "entities");
        if (file.Json.Find("skyline")?.Find("houses") is { } houses)
        {
            file.Try(() => FarCheck.Pass(houses));
        }

        level.Pieces = parts.Read(file.Json["pieces"]);
        level.Markings = parts.Read(file.Json.Find("markings"));
        level.Models = Each(file, "models", json =>
        {
            var placed = Reader.Read<PlacedModel>(FarCheck.Pass(json));
            placed.Json = json;
            return models.Has(placed.Model) ? placed : throw json["model"].Error($"There is no model '{placed.Model}'.");
        });
        level.Entities = Each(file, "entities", json =>
        {
            var placed = new PlacedTemplate(FarCheck.Pass(json));
            return templates.ContainsKey(placed.Template)
                ? placed
                : throw json["template"].Error($"There is no template '{placed.Template}'.");
        });
        return level;
    }

    private static T[] Each<T>(SourceFile file, string member, Func<JsonValue, T> read)
    {
        var things = new List<T>();
        foreach (var json in file.Json.Find(member)?.Items ?? [])
        {
            file.Try(() => things.Add(read(json)));
        }

        return [.. things];
    }
}
