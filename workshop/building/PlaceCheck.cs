using Zell.Clankers.Collections;
using Zell.Clankers.Ui;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Finds names that lead nowhere or to the wrong place, which the game would take in silence.</summary>
/// <param name="assets">All that may be named.</param>
internal sealed class PlaceCheck(IReadOnlyCollection<SourceFile> assets)
{
    public void Check(SourceFile file)
    {
        if (file.TypeName == "LevelDefinition")
        {
            file.Try(() => CheckOwnName(file, "levelName"));
            CheckScenery(file);
            CheckScenes(file.Json);
        }
        else if (file.TypeName == nameof(Vehicle))
        {
            file.Try(() => CheckOwnName(file, "vehicleName"));
            file.Try(() => CheckOwnName(file, "vehicleId"));
            file.Try(() => CheckOwnName(file, "vehicleItemType"));
        }
        else if (file.TypeName == nameof(VehicleUIAssetsConfiguration))
        {
            CheckPictures(file);
        }
        else
        {
            CheckScenery(file);
        }
    }

    /// <summary>Of two vehicles or levels with one name the game takes the first, whichever is asked for. The newer file is the copy.</summary>
    private void CheckOwnName(SourceFile file, string member)
    {
        if (file.Json.Find(member) is { } name
            && assets.FirstOrDefault(other => other.TypeName == file.TypeName && other.Json.Find(member)?.ToString() == name.ToString() && IsOlder(other, file)) is { } twin)
        {
            throw name.Error($"'{twin.Key}' has the {member} {name} as well. Each needs its own.");
        }
    }

    private static bool IsOlder(SourceFile file, SourceFile than) =>
        (File.GetLastWriteTimeUtc(file.Path), file.Key).CompareTo((File.GetLastWriteTimeUtc(than.Path), than.Key)) < 0;

    /// <summary>Whoever copies a vehicle easily forgets its line there, and menus would have no picture of it.</summary>
    private void CheckPictures(SourceFile file)
    {
        var pictures = file.Json["vehicleUiAssetsList"];
        foreach (var vehicle in assets.Where(other => other.TypeName == nameof(Vehicle)))
        {
            if (vehicle.Json.Find("vehicleId") is { } id && !pictures.Items.Any(line => line.Find("vehicleId")?.ToString() == id.ToString()))
            {
                var line = $$"""{ "vehicleId": {{id}}, "image": {{vehicle.Json.Find("metaPrefab")}} }""";
                file.Report(pictures.Error($"There is no picture of '{vehicle.Key}'. Its line is {line}."));
            }
        }
    }

    /// <summary>Else players would see another level than the one they drive in.</summary>
    private static void CheckScenes(JsonValue level)
    {
        if (level.Find("serializedScene") is { } scenes
            && scenes.Find("sceneReference") is { } seen
            && scenes.Find("serializedSubScene") is { } driven
            && seen.AsText() != $"scenes/{driven.AsText()}")
        {
            throw seen.Error($"'{seen.AsText()}' is not the scene of '{driven.AsText()}'.");
        }
    }

    /// <summary>The level that something belongs to, if it is that of one level only.</summary>
    private string? LevelOf(string key) => key.Split('/') switch
    {
        ["levels", var level, ..] => level,
        ["scenes", "levels", var level] => level,
        ["objects", "scenery", var level] when HasScene(level) => level,
        ["scenes", "bots", var level] when HasScene(level) => level,
        ["data", "levels", var level] when HasScene(level) => level,
        _ => null,
    };

    private bool HasScene(string level) => assets.Any(file => file.Key == $"scenes/levels/{level}");

    /// <summary>Whoever copies a level easily leaves the old one's name in it.</summary>
    private void CheckScenery(SourceFile file)
    {
        if (LevelOf(file.Key) is { } level)
        {
            CheckScenery(file.Json, level);
        }
    }

    private void CheckScenery(JsonValue value, string level)
    {
        if (value.IsText && value.AsText() is { } text && LevelOf(text) is { } other && other != level)
        {
            throw value.Error($"The level '{level}' has '{text}', which belongs to another level.");
        }

        foreach (var part in value.Items.Concat(value.Members.Select(member => member.Value)))
        {
            CheckScenery(part, level);
        }
    }
}
