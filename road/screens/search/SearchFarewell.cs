using System.Collections;
using Zell.Clankers.Start;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>How a search for a match ends that found none.</summary>
internal static class SearchFarewell
{
    private const float SecondsToRead = 2.5f;

    /// <summary>Closes the curtain, and leaves time to read if there are words on it.</summary>
    internal static IEnumerator CloseWith(this ITransitionView curtain, string words)
    {
        yield return curtain.TransitionIn(words);
        if (words.Length > 0)
        {
            yield return new WaitSeconds(SecondsToRead);
        }
    }
}
