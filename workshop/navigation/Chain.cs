namespace Zell.Clankers.Workshop;

/// <summary>A stretch of outline between two places where the neighbour changes, drawn with no more corners than it needs.</summary>
/// <param name="corners">All corners; the last one is the first again in a ring.</param>
/// <param name="tolerance">How far the drawing may be off, in half columns.</param>
internal sealed class Chain(Corner[] corners, float tolerance)
{
    /// <summary>Below that a chain is drawn exactly.</summary>
    private const float LeastTolerance = 0.3f;

    private float tolerance = tolerance;

    /// <summary>The corners that are drawn.</summary>
    public Corner[] Kept { get; private set; } = Simplify(corners, tolerance);

    /// <summary>Draws the chain more exactly. False if it is exact already.</summary>
    public bool Refine()
    {
        if (tolerance == 0)
        {
            return false;
        }

        tolerance = tolerance < LeastTolerance ? 0 : tolerance / 2;
        Kept = Simplify(corners, tolerance);
        return true;
    }

    private static Corner[] Simplify(Corner[] corners, float tolerance)
    {
        var last = corners.Length - 1;
        var kept = new SortedSet<int> { 0, last };
        if (corners[0] == corners[last])
        {
            // Of a ring the far side stays as well.
            var far = Enumerable.Range(0, corners.Length).MaxBy(index => (corners[index] - corners[0]).ToVector().LengthSquared());
            kept.Add(far);
            Halve(0, far);
            Halve(far, last);
        }
        else
        {
            Halve(0, last);
        }

        return [.. kept.Select(index => corners[index])];

        // Keeps the corner that is furthest off, and looks again on both sides of it.
        void Halve(int start, int end)
        {
            var (worst, furthest) = (tolerance, -1);
            for (var index = start + 1; index < end; index++)
            {
                if (corners[index].DistanceTo(corners[start], corners[end]) is var distance && distance > worst)
                {
                    (worst, furthest) = (distance, index);
                }
            }

            if (furthest >= 0)
            {
                kept.Add(furthest);
                Halve(start, furthest);
                Halve(furthest, end);
            }
        }
    }
}

/// <summary>A chain as a region goes along it.</summary>
internal readonly record struct Piece(Chain Chain, bool IsForward)
{
    /// <summary>All but the last corner, with which the next piece begins.</summary>
    public IEnumerable<Corner> Corners => IsForward ? Chain.Kept[..^1] : Chain.Kept[1..].Reverse();
}
