namespace Zell.Clankers.Simulation;

public static class GuidText
{
    private const uint Start = 5381;

    /// <summary>
    /// The number that stands for an asset in components and snapshots. Peers must agree on it, so the formula never changes.
    /// The empty text has one as well, 371857150: an asset without a GUID shares it with all others of its kind.
    /// </summary>
    public static int Hash(string text)
    {
        var (even, odd) = (Start, Start);
        for (var index = 0; index < text.Length && text[index] != 0; index++)
        {
            ref var lane = ref (index % 2 == 0) ? ref even : ref odd;
            lane = unchecked((lane * 33) ^ text[index]);
        }

        return unchecked((int)(even + (odd * 1566083941)));
    }
}
