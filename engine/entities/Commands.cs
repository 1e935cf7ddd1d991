namespace Zell.Engine.Entities;

/// <summary>
/// Changes of a world's structure, recorded now and made at the next barrier in the order recorded. A change to an entity
/// that is gone by then is dropped.
/// </summary>
public sealed class Commands(EntityManager entities)
{
    private readonly List<Command> commands = [];
    private Values?[] values = [];

    private enum Kind : byte
    {
        Create,
        Instantiate,
        Destroy,
        Add,
        Remove,
    }

    public bool IsEmpty => commands.Count == 0;

    /// <summary>A new entity. Its handle may be stored anywhere at once; the entity is there after the barrier.</summary>
    public Entity Create()
    {
        var entity = entities.Reserve();
        commands.Add(new Command(Kind.Create, entity));
        return entity;
    }

    /// <summary>A new entity made from a template; see <see cref="Create"/>.</summary>
    public Entity Instantiate(Entity template)
    {
        var entity = entities.Reserve();
        commands.Add(new Command(Kind.Instantiate, entity, Source: template));
        return entity;
    }

    public void Destroy(Entity entity) => commands.Add(new Command(Kind.Destroy, entity));

    /// <summary>Gives the entity a T, or a new value for the T it has.</summary>
    public void Add<T>(Entity entity, in T component) where T : IComponent =>
        commands.Add(new Command(Kind.Add, entity, Component<T>.Type, ValuesOf<T>().Keep(component)));

    public void Add<T>(Entity entity) where T : struct, IComponent => Add<T>(entity, default);

    /// <summary>Gives the entity a buffer that holds these values and no others.</summary>
    public void AddBuffer<T>(Entity entity, ReadOnlySpan<T> items = default) where T : struct =>
        commands.Add(new Command(Kind.Add, entity, Component<Buffer<T>>.Type, BuffersOf<T>().Keep(items)));

    public void Remove<T>(Entity entity) where T : IComponent => commands.Add(new Command(Kind.Remove, entity, Component<T>.Type));

    /// <summary>Makes the recorded changes.</summary>
    public void Playback()
    {
        try
        {
            foreach (var command in commands)
            {
                Play(command);
            }
        }
        finally
        {
            // What failed once must not be tried, nor what preceded it done, a second time.
            commands.Clear();
            foreach (var kept in values)
            {
                kept?.Clear();
            }
        }
    }

    private void Play(in Command command)
    {
        switch (command.Kind)
        {
            case Kind.Create:
                entities.CreateAs(command.Entity);
                break;
            case Kind.Instantiate when entities.Exists(command.Source):
                entities.InstantiateAs(command.Entity, command.Source);
                break;
            case Kind.Instantiate:
                entities.Unreserve(command.Entity);
                break;
            case Kind.Destroy:
                entities.Destroy(command.Entity);
                break;
            case Kind.Add when entities.Accepts(command.Entity, command.Type!):
                values[command.Type!.Index]!.Give(entities, command.Entity, command.Value);
                break;
            case Kind.Remove:
                entities.RemoveType(command.Entity, command.Type!);
                break;
        }
    }

    private ComponentValues<T> ValuesOf<T>() where T : IComponent =>
        (ComponentValues<T>)(PlaceOf(Component<T>.Index) ??= new ComponentValues<T>());

    private BufferValues<T> BuffersOf<T>() where T : struct =>
        (BufferValues<T>)(PlaceOf(Component<Buffer<T>>.Index) ??= new BufferValues<T>());

    private ref Values? PlaceOf(int type)
    {
        if (type >= values.Length)
        {
            Array.Resize(ref values, type + 1);
        }

        return ref values[type];
    }

    private readonly record struct Command(Kind Kind, Entity Entity, ComponentType? Type = null, int Value = 0, Entity Source = default);

    /// <summary>The recorded values of one component type.</summary>
    private abstract class Values
    {
        internal abstract void Give(EntityManager entities, Entity entity, int value);

        internal abstract void Clear();
    }

    private sealed class ComponentValues<T> : Values where T : IComponent
    {
        private readonly List<T> items = [];

        internal int Keep(in T item)
        {
            items.Add(item);
            return items.Count - 1;
        }

        internal override void Give(EntityManager entities, Entity entity, int value) => entities.Add(entity, items[value]);

        internal override void Clear() => items.Clear();
    }

    private sealed class BufferValues<T> : Values where T : struct
    {
        private readonly Buffer<T> items = new();
        private readonly List<(int Start, int Count)> ranges = [];

        internal int Keep(ReadOnlySpan<T> range)
        {
            ranges.Add((items.Count, range.Length));
            items.AddRange(range);
            return ranges.Count - 1;
        }

        internal override void Give(EntityManager entities, Entity entity, int value)
        {
            var (start, count) = ranges[value];
            var buffer = entities.AddBuffer<T>(entity);
            buffer.Clear();
            buffer.AddRange(items.Span.Slice(start, count));
        }

        internal override void Clear()
        {
            items.Clear();
            ranges.Clear();
        }
    }
}
