/*
 * Checks a track against its own bars and kit while its JSON is at hand, so that each error can
 * point to its place. Check collects the mistakes of the order and of each bar, and throws them
 * together at the end.
 */
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Finds bars, notes and instruments that a track names but that aren't there.</summary>
internal static class TrackCheck
{
    public static void Check(JsonValue json, TrackRecipe track)
    {
        if (track.Play is null && track.Kit is null)
        {
            throw json.Error("A track needs a 'play' or a 'kit'.");
        }

        var mistakes = new Mistakes();
        // Without an 'order' the error points to the track itself.
        mistakes.Try(() => CheckOrder(json.Find("order") ?? json, track));
        foreach (var (name, bar) in track.Bars)
        {
            mistakes.Try(() => CheckBar(json["bars"][name], bar, track.Kit));
        }

        mistakes.Throw();
    }

    private static void CheckOrder(JsonValue json, TrackRecipe track)
    {
        // Splits at every single blank, so two in a row make an empty name, which is looked up
        // like any other.
        if (Array.Find(track.Order.Split(' '), name => !track.Bars.ContainsKey(name)) is { } lost)
        {
            throw json.Error($"There is no bar '{lost}'. There are {string.Join(", ", track.Bars.Keys)}.");
        }
    }

    private static void CheckBar(JsonValue json, string bar, Dictionary<string, SoundPart>? kit)
    {
        // "F4+A4!" is checked as F4 and A4; marks are taken only from the end of a token.
        foreach (var note in bar.Split(' ').Where(token => token is not ("." or "-")).SelectMany(token => token.TrimEnd('!', '?').Split('+')))
        {
            try
            {
                // Only the failure matters, not the pitch. If there is a kit, it decides, even
                // beside a 'play'. The first bad note ends the check of its bar.
                _ = kit is null ? Pitch.Hz(note) : kit.ContainsKey(note) ? 0
                    : throw new InvalidDataException($"There is no '{note}' in the kit. There are {string.Join(", ", kit.Keys)}.");
            }
            catch (InvalidDataException mistake)
            {
                throw json.Error(mistake.Message, mistake);
            }
        }
    }
}
