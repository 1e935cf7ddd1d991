using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>
/// The events of one type: systems emit them, later ones read them, and they are forgotten when this system updates.
/// </summary>
[UpdateAlways]
public abstract class HcEventSystem<T>(World world) : EntitySystem(world) where T : struct
{
    private T[]? events;
    private int count;

    /// <summary>The events emitted since this system last updated, in the order in which they were emitted.</summary>
    public ReadOnlySpan<T> Events => events.AsSpan(0, count);

    /// <summary>How many events there is room for at first. More are no fault: the room grows.</summary>
    protected virtual int InitialCapacity => 32;

    public void Emit(in T item)
    {
        events ??= new T[InitialCapacity];
        if (count == events.Length)
        {
            Array.Resize(ref events, Math.Max(4, count * 2));
        }

        events[count++] = item;
    }

    protected override void OnUpdate() => count = 0;
}
