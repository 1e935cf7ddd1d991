using System.Reflection;
using System.Runtime.CompilerServices;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Engine.Entities;

/// <summary>What a world needs to know of one component type to keep and move its values.</summary>
public abstract class ComponentType
{
    private static readonly Lock Registering = new();
    private static readonly Dictionary<string, ComponentType[]> ByName = [];
    private static int count;

    private protected ComponentType(Type type, string name)
    {
        Type = type;
        Name = name;
        IsCleanup = type.IsAssignableTo(typeof(ICleanupComponent));
        StableHash = Fnv.Hash64(type.ToString());
        lock (Registering)
        {
            Index = count++;
            ByName[name] = [.. ByName.GetValueOrDefault(name, []), this];
        }
    }

    public Type Type { get; }

    /// <summary>What text calls the type; a buffer is called after its elements, as in "Wheel[]".</summary>
    public string Name { get; }

    /// <summary>The type's number in this process. It differs from run to run; peers and files use <see cref="StableHash"/>.</summary>
    public int Index { get; }

    /// <summary>A number that is the same for this type in every process, and never 0.</summary>
    public ulong StableHash { get; }

    public bool IsCleanup { get; }

    /// <summary>The type of its values in text.</summary>
    internal abstract Type TextType { get; }

    /// <summary>Makes known all component types of an assembly.</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.ContainsGenericParameters)
            {
                continue;
            }

            var component = type.IsAssignableTo(typeof(IBufferElement)) ? typeof(Buffer<>).MakeGenericType(type) : type;
            if (component.IsAssignableTo(typeof(IComponent)))
            {
                RuntimeHelpers.RunClassConstructor(typeof(Component<>).MakeGenericType(component).TypeHandle);
            }
        }
    }

    /// <summary>The type that text calls by this name, wherever in the program it is.</summary>
    /// <exception cref="InvalidDataException">There is none, or there are several.</exception>
    public static ComponentType Named(string name) =>
        Find(name) ?? FindIn(ContentTypes.LoadedParts(), name) ?? FindIn(ContentTypes.ReferredParts(), name)
        ?? throw new InvalidDataException($"there is no component {name}");

    public override string ToString() => Name;

    private static ComponentType? FindIn(IEnumerable<Assembly> parts, string name)
    {
        foreach (var part in parts)
        {
            Register(part);
        }

        return Find(name);
    }

    private static ComponentType? Find(string name)
    {
        lock (Registering)
        {
            return ByName.GetValueOrDefault(name, []) switch
            {
                [] => null,
                [var only] => only,
                var several => throw new InvalidDataException($"{name} may be any of {string.Join(", ", several.Select(type => type.Type))}"),
            };
        }
    }

    internal abstract Array NewColumn(int capacity);

    internal abstract Array Resize(Array column, int capacity);

    /// <summary>Gives a row the value it has when nobody has written it.</summary>
    internal abstract void Reset(Array column, int row);

    /// <summary>Moves a value to another row. What it leaves behind is not a value: the old row is given up.</summary>
    internal abstract void Move(Array from, int fromRow, Array to, int toRow);

    /// <summary>Copies rows so that the entities share nothing afterwards.</summary>
    internal abstract void CloneRange(Array from, int fromRow, Array to, int toRow, int count);

    /// <summary>A copy of a row's value; of a buffer, its elements as an array.</summary>
    internal abstract object Get(Array column, int row);

    internal abstract void Set(Array column, int row, object value);

    /// <summary>Gives the entities that the first values of a column name their new names.</summary>
    internal abstract void Rename(Array column, int count, Dictionary<Entity, Entity> names);
}

/// <summary>The type information of T, reached without a look-up.</summary>
public static class Component<T> where T : IComponent
{
    public static readonly ComponentType Type = Create();
    internal static readonly int Index = Type.Index;

    private static ComponentType Create() =>
        typeof(T).IsGenericType && typeof(T).GetGenericTypeDefinition() == typeof(Buffer<>)
            ? (ComponentType)Activator.CreateInstance(typeof(BufferType<>).MakeGenericType(typeof(T).GetGenericArguments()), true)!
            : new PlainType<T>();
}
