using System.Buffers;

namespace Zell.Engine.Entities;

/// <summary>A list of entities lent by the shared pool. One loop may run over it; the loop gives it back.</summary>
public ref struct EntityCopy
{
    private Entity[]? items;
    private int count;
    private int next;

    internal EntityCopy(int capacity) => items = ArrayPool<Entity>.Shared.Rent(capacity);

    public readonly Entity Current => items![next - 1];

    public EntityCopy GetEnumerator()
    {
        var loop = this;
        items = loop.items is null ? throw new InvalidOperationException("These entities were already looped over.") : null;
        return loop;
    }

    public bool MoveNext() => next++ < count;

    public void Dispose()
    {
        if (items is not null)
        {
            ArrayPool<Entity>.Shared.Return(items);
            items = null;
        }
    }

    internal void Add(ReadOnlySpan<Entity> entities)
    {
        entities.CopyTo(items.AsSpan(count));
        count += entities.Length;
    }
}
