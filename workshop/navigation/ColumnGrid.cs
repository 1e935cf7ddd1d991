using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Upright columns side by side over a whole level, numbered row by row.</summary>
internal sealed class ColumnGrid
{
    /// <summary>The width of a column.</summary>
    public const float Cell = 0.25f;

    /// <summary>Covers a box, and leaves a column free around it.</summary>
    public ColumnGrid(Vector3 min, Vector3 max)
    {
        // The middle of the world lies on a corner of columns: a level that is the same from both sides gets a mesh that is, too.
        var (firstX, firstZ) = ((int)MathF.Floor(min.X / Cell) - 1, (int)MathF.Floor(min.Z / Cell) - 1);
        Origin = new Vector2(firstX, firstZ) * Cell;
        Width = (int)MathF.Ceiling(max.X / Cell) + 1 - firstX;
        Depth = (int)MathF.Ceiling(max.Z / Cell) + 1 - firstZ;
    }

    /// <summary>Where the first column begins.</summary>
    public Vector2 Origin { get; }

    public int Width { get; }

    public int Depth { get; }

    public int Count => Width * Depth;

    public Vector2 CentreOf(int column) => Origin + (new Vector2((column % Width) + 0.5f, (column / Width) + 0.5f) * Cell);

    /// <summary>The number of a column; -1 outside.</summary>
    public int ColumnAt(int x, int z) => x < 0 || z < 0 || x >= Width || z >= Depth ? -1 : (z * Width) + x;

    /// <inheritdoc cref="ColumnAt(int, int)"/>
    public int ColumnAt(Vector3 place) => ColumnAt(XAt(place.X), ZAt(place.Z));

    public int XAt(float x) => (int)MathF.Floor((x - Origin.X) / Cell);

    public int ZAt(float z) => (int)MathF.Floor((z - Origin.Y) / Cell);
}
