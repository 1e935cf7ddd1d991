using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A stretch of a column that one solid fills.</summary>
/// <param name="Column">The number of the column.</param>
/// <param name="Low">The lowest point in it.</param>
/// <param name="Top">The height of the upper side in the middle of the column.</param>
/// <param name="Normal">Of the upper side; none where nothing faces up.</param>
internal readonly record struct SolidStretch(int Column, float Low, float Top, Vector3 Normal);

/// <summary>
/// What is solid in each column of a level. A convex solid fills exactly one stretch of a column, so no column has to guess what is
/// inside and what is outside.
/// </summary>
internal sealed class SolidColumns
{
    private readonly SolidStretch[] stretches;

    /// <summary>Where the stretches of each column begin, and where the last ones end.</summary>
    private readonly int[] first;

    /// <param name="solids">The triangles of convex solids, three corners each.</param>
    public SolidColumns(IReadOnlyList<Vector3[]> solids)
    {
        // From the middle of the world on, so that a level without anything solid has columns, too.
        var corners = solids.SelectMany(solid => solid);
        Grid = new ColumnGrid(corners.Aggregate(Vector3.Zero, Vector3.Min), corners.Aggregate(Vector3.Zero, Vector3.Max));
        var cutter = new SolidCutter(Grid);
        stretches = [.. solids.SelectMany(cutter.Cut).OrderBy(stretch => stretch.Column)];
        first = new int[Grid.Count + 1];
        foreach (var stretch in stretches)
        {
            first[stretch.Column + 1]++;
        }

        for (var column = 0; column < Grid.Count; column++)
        {
            first[column + 1] += first[column];
        }
    }

    public ColumnGrid Grid { get; }

    public ReadOnlySpan<SolidStretch> this[int column] => stretches.AsSpan(first[column]..first[column + 1]);
}
