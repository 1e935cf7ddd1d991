using System.Text.RegularExpressions;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>
/// What content files may say in short, written out for the game:
/// <list type="bullet">
/// <item><c>"guid:data/stuns/jolt"</c> is the identity of that content.</item>
/// <item><c>["data/stuns/*"]</c> lists all content in that folder that the file doesn't name by itself.</item>
/// <item><c>{ "type": "Seen", "prefab": "objects/props/*" }</c>, on a line, stands for one such object each.</item>
/// </list>
/// </summary>
/// <param name="guidsOfKeys">All content.</param>
/// <param name="faulty">What a folder may lack for another mistake: the levels of a vehicle come from one file.</param>
internal sealed partial class Shorthands(IReadOnlyDictionary<string, string> guidsOfKeys, FaultyFiles faulty)
{
    public string WriteOut(string text, SourceFile file)
    {
        text = ObjectOfEach().Replace(text, found =>
            string.Join(", ", InFolder(found).Select(key => found.Value.Replace(found.Groups["folder"].Value + "*", key))));
        text = Folder().Replace(text, found => string.Join(", ", InFolder(found).Select(key => $"\"{key}\"")));
        return GuidOfKey().Replace(text, found =>
            guidsOfKeys.TryGetValue(found.Groups["key"].Value, out var guid) ? $"\"{guid}\"" : throw NotFound(found));

        IEnumerable<string> InFolder(Match found)
        {
            var folder = found.Groups["folder"].Value;
            string[] keys = [.. guidsOfKeys.Keys
                .Where(key => key.StartsWith(folder, StringComparison.Ordinal) && key != file.Key && !text.Contains($"\"{key}\""))
                .Order(StringComparer.Ordinal)];
            return keys.Length > 0 || faulty.Find(folder) is not null ? keys : throw NotFound(found);
        }

        ContentException NotFound(Match found)
        {
            var line = text.AsSpan(0, found.Index).Count('\n') + 1;
            return new ContentException(file.Path, line, 1, $"There is no content {found.Groups["name"].Value}.");
        }
    }

    [GeneratedRegex("""\{[^{}\[\]\n]*:\s*(?<name>"(?<folder>[^"*]+/)\*")[^{}\[\]\n]*\}""")]
    private static partial Regex ObjectOfEach();

    [GeneratedRegex("""(?<name>"(?<folder>[^"*]+/)\*")""")]
    private static partial Regex Folder();

    [GeneratedRegex("""(?<name>"guid:(?<key>[^"]+)")""")]
    private static partial Regex GuidOfKey();
}
