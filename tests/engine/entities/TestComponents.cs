/*
 * Supplies the component types that the entity tests share: a tag, plain values, a link, a buffer
 * element, a class and a cleanup component.
 */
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

public struct Link : IComponent
{
    public Entity Other;
}

public struct Item : IBufferElement
{
    public int Value;
}

public sealed class Visual : IComponent
{
    public string Name = "";
}
