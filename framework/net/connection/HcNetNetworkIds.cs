namespace Zell.Halcyon.Net;

/// <summary>
/// Gives players their numbers. A number travels as one byte, so there are 255; those given back are given out again first, the
/// one that has waited longest before the others.
/// </summary>
internal sealed class HcNetNetworkIds
{
    internal const int None = -1;
    private const int Highest = byte.MaxValue;

    private readonly List<int> free = [];
    private int last;

    /// <summary>The id that <see cref="Take"/> would give now.</summary>
    internal int Peek(int desired) =>
        free.Contains(desired) ? desired
        : free.Count > 0 ? free[0]
        : last < Highest ? last + 1
        : None;

    /// <summary>Takes the desired id if it was given back before, else any.</summary>
    internal int Take(int desired = None)
    {
        var id = Peek(desired);
        if (!free.Remove(id) && id != None)
        {
            last = id;
        }

        return id;
    }

    internal void GiveBack(int id) => free.Add(id);
}
