using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Reads level files and tells of every mistake in them.</summary>
internal static class LevelReader
{
    private static readonly ObjectReader Reader = new();

    public static LevelSource Read(
        SourceFile file, ModelShelf models, IReadOnlyDictionary<string, EntityTemplate> templates, FaultyFiles faulty)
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
            _ = models[placed.Model];
            return placed;
        });
        level.Entities = Each(file, "entities", json =>
        {
            var placed = new PlacedTemplate(FarCheck.Pass(json));
            return templates.ContainsKey(placed.Template)
                ? placed
                : throw faulty.Find(placed.Template) ?? json["template"].Error($"There is no template '{placed.Template}'.");
        });
        return level;
    }

    private static T[] Each<T>(SourceFile file, string member, Func<JsonValue, T> read)
    {
        var things = new List<T>();
        foreach (var json in file.Json.Find(member)?.AsList() ?? [])
        {
            file.Try(() => things.Add(read(json)), json);
        }

        return [.. things];
    }
}
