using System.Numerics;

namespace Zell.Engine.Navigation;

/// <summary>A place on a navigation mesh.</summary>
public readonly record struct MeshPoint(Vector3 Position, int Triangle);

/// <summary>A stretch of a border, as one sees it when crossing it.</summary>
public readonly record struct Stretch(Vector3 Left, Vector3 Right)
{
    public Vector3 Middle => (Left + Right) / 2;
}

/// <summary>A one-way crossing from the border of one triangle to another triangle.</summary>
public sealed record Link(int From, int To, Area Area, Stretch TakeOff, Stretch Landing);
