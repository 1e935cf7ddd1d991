namespace Zell.Engine.Content;

/// <summary>Does a work piece by piece, goes on after a mistake in one, and ends by telling of all: none hides the next.</summary>
public sealed class Mistakes
{
    private readonly List<ContentException> found = [];

    /// <summary>The first of those found so far.</summary>
    public ContentException? First => found.FirstOrDefault();

    /// <summary>Pieces may be done at the same time.</summary>
    public void Try(Action piece)
    {
        try
        {
            piece();
        }
        catch (ContentException mistake)
        {
            lock (found)
            {
                found.AddRange(mistake.Others.Prepend(mistake));
            }
        }
    }

    /// <exception cref="ContentException">The first mistake, if there was one, with all others.</exception>
    public void Throw()
    {
        if (First is { } first)
        {
            // Other works may have failed by the very same mistake, and have others of their own.
            throw new ContentException(first, [.. found.Distinct().Skip(1)]);
        }
    }
}
