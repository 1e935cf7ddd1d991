using System.Numerics;

namespace Zell.Engine.Canvas;

/// <summary>A row or column that is being filled.</summary>
internal sealed class ImmediateGroup
{
    private readonly Vector2 start;
    private readonly bool isRow;

    public ImmediateGroup(Vector2 start, bool isRow) => (this.start, this.isRow, Next) = (start, isRow, start);

    /// <summary>The number of the box behind it, if it has one.</summary>
    public int? Box { get; init; }

    /// <summary>Where the next thing goes.</summary>
    public Vector2 Next { get; private set; }

    public Vector2 Size { get; private set; }

    public void Add(Vector2 size, float gap)
    {
        Size = Vector2.Max(Size, Next + size - start);
        Next += isRow ? new Vector2(size.X + gap, 0) : new Vector2(0, size.Y + gap);
    }
}
