using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Entities;

public struct Tag : IComponent;

public struct Mark : ICleanupComponent
{
    public int Id;
}

public struct Number : IComponent
{
    public int Value;
}

public struct Place : IComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
}

public struct Link : IComponent
{
    public bool Odd;
    public Seat Seat;
    public Entity Other;
}

public record struct Seat(int Number, Entity Guest);

public struct Item : IBufferElement
{
    public int Value;
    public Entity Owner;
}

public enum Colour
{
    Red,
    Blue,
}

/// <summary>An immutable object that components share.</summary>
public sealed class Recipe(string name, float[] amounts)
{
    public string Name { get; } = name;

    public float[] Amounts { get; } = amounts;

    public float Total => Amounts.Sum();
}

public struct Kitchen : IComponent
{
    public Colour Colour;
    public Recipe? Recipe;
}

public sealed class Visual : IComponent
{
    public string Name = "";
}
