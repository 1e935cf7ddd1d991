using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

// Text calls components by their short names, so these have names that no other test will use.
public struct Salted : IComponent;

public struct Spoon : IComponent
{
    public int Value;
}

public struct Shelf : IComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
}

public struct Seating : IComponent
{
    public bool Odd;
    public Seat Seat;
    public Entity Other;
}

public record struct Seat(int Number, Entity Guest);

public struct Dish : IBufferElement
{
    public int Value;
    public Entity Owner;
}

public enum Colour
{
    Red,
    Blue,
}

public struct Kitchen : IComponent
{
    public Colour Colour;
    public Recipe? Recipe;
}

/// <summary>An immutable object that components share.</summary>
public sealed class Recipe(string name, float[] amounts)
{
    public string Name { get; } = name;

    public float[] Amounts { get; } = amounts;

    public float Total => Amounts.Sum();
}
