using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Finds names that lead nowhere or to the wrong place, which the game would take in silence.</summary>
internal static class PlaceCheck
{
    private const string LevelScenes = "scenes/levels/";

    internal static void Check(SourceFile file)
    {
        if (file.TypeName == "StateDescription")
        {
            CheckLinks(file.Json);
        }
        else if (file.Key.StartsWith(LevelScenes, StringComparison.Ordinal))
        {
            CheckScenery(file.Json, file.Key[LevelScenes.Length..]);
        }
    }

    /// <summary>A link to a state that isn't there does nothing: the key that sends along it looks dead.</summary>
    private static void CheckLinks(JsonValue graph)
    {
        var states = graph.Find("innerStates")?.Items ?? [];
        var names = states.Select(state => state["guid"].AsText()).ToHashSet();
        var links = (graph.Find("inputLinks")?.Items ?? []).Concat(states.SelectMany(state => state.Find("outgoingLinks")?.Items ?? []));
        foreach (var target in links.Select(link => link.Find("targetGuid")).OfType<JsonValue>())
        {
            if (!names.Contains(target.AsText()))
            {
                throw target.Error($"There is no state '{target.AsText()}' here to link to. There are {string.Join(", ", names)}.");
            }
        }
    }

    /// <summary>Whoever copies a level easily leaves the old one's name in it.</summary>
    private static void CheckScenery(JsonValue value, string level)
    {
        if (value.IsText && value.AsText() is { } text
            && text.StartsWith("levels/", StringComparison.Ordinal)
            && !text.StartsWith($"levels/{level}/", StringComparison.Ordinal))
        {
            throw value.Error($"The scene of the level '{level}' shows '{text}', which belongs to another level.");
        }

        foreach (var part in value.Items.Concat(value.Members.Select(member => member.Value)))
        {
            CheckScenery(part, level);
        }
    }
}
