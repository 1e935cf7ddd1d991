using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Which content needs which. Some references are followed only in play: every text that looks like a key must be one.</summary>
internal sealed class References(IReadOnlyCollection<CatalogEntry> entries, FaultyFiles faulty)
{
    private readonly Dictionary<string, HashSet<string>> needs = entries.ToDictionary(entry => entry.Key, entry => entry.Dependencies.ToHashSet());
    private readonly Dictionary<string, string> keysOfGuids = entries.ToDictionary(entry => entry.Guid, entry => entry.Key);
    private readonly HashSet<string> folders = [.. entries.Select(entry => entry.Key.Split('/')[0])];

    /// <summary>Takes in a file, and tells whatever it refers to that isn't there.</summary>
    public void Add(SourceFile file) => Add(file, file.Json);

    /// <summary>The entries in order, each with everything that it needs.</summary>
    public IEnumerable<CatalogEntry> Complete() => entries.OrderBy(entry => entry.Key, StringComparer.Ordinal)
        .Select(entry => entry with { Dependencies = [.. AllNeedsOf(entry.Key).Order(StringComparer.Ordinal)] });

    private void Add(SourceFile file, JsonValue json)
    {
        if (json.IsText)
        {
            var text = json.AsText();
            if (needs.ContainsKey(text) || keysOfGuids.ContainsKey(text))
            {
                needs[file.Key].Add(keysOfGuids.GetValueOrDefault(text, text));
            }
            else if (text.Split('/') is [var top, _, ..] && folders.Contains(top))
            {
                // As the engine says it of a key that it follows.
                file.Report(faulty.Find(text) ?? json.Error($"No content has the key '{text}'."));
            }
        }

        foreach (var part in json.Items.Concat(json.Members.Where(member => member.Key != "guid").Select(member => member.Value)))
        {
            Add(file, part);
        }
    }

    private HashSet<string> AllNeedsOf(string key)
    {
        var all = new HashSet<string>();
        var open = new Stack<string>([key]);
        while (open.TryPop(out var next))
        {
            // Of a faulty piece nothing is there.
            foreach (var needed in needs.GetValueOrDefault(next, []).Where(all.Add))
            {
                open.Push(needed);
            }
        }

        return all;
    }
}
