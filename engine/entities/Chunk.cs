namespace Zell.Engine.Entities;

/// <summary>Entities of a query that lie side by side, all with the same components.</summary>
public readonly ref struct Chunk
{
    private readonly Table table;

    internal Chunk(Table table) => this.table = table;

    public int Count => table.Count;

    public ReadOnlySpan<Entity> Entities => table.Entities.AsSpan(0, table.Count);

    public bool Has<T>() where T : IComponent => table.Has(Component<T>.Index);

    public ReadOnlySpan<T> Read<T>() where T : IComponent => table.Read<T>().AsSpan(0, table.Count);

    public Span<T> Write<T>() where T : IComponent => table.Write<T>().AsSpan(0, table.Count);

    public ReadOnlySpan<Buffer<T>> Buffers<T>() where T : struct => Read<Buffer<T>>();
}

/// <summary>Walks the chunks of a query. It does not notice when the world's structure changes meanwhile: don't.</summary>
public ref struct Chunks
{
    private readonly ReadOnlySpan<Table> tables;
    private int next;

    internal Chunks(ReadOnlySpan<Table> tables) => this.tables = tables;

    public readonly Chunk Current => new(tables[next - 1]);

    public readonly Chunks GetEnumerator() => this;

    public bool MoveNext()
    {
        while (next < tables.Length)
        {
            if (tables[next++].Count > 0)
            {
                return true;
            }
        }

        return false;
    }
}
