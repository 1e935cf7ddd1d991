namespace Zell.Engine.Entities;

/// <summary>Data of an entity: a struct of plain values, an empty struct (a tag), or a class.</summary>
public interface IComponent;

/// <summary>A component that outlives the destruction of its entity until it is removed.</summary>
public interface ICleanupComponent : IComponent;

/// <summary>A value kept in a <see cref="Buffer{T}"/> of an entity.</summary>
public interface IBufferElement;

/// <summary>Marks an entity that is only instantiated from. Queries pass it over unless they ask for it.</summary>
public readonly struct Template : IComponent;

/// <summary>Marks what is left of a destroyed entity while it still carries cleanup components.</summary>
internal readonly struct Destroyed : ICleanupComponent;
