using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>Two bodies that pushed each other in the last step. A is dynamic; B is static or a dynamic body of a higher index.</summary>
public struct ContactEvent
{
    public int BodyA;
    public int BodyB;

    /// <summary>The direction in which A was pushed: out of B.</summary>
    public Vector3 Normal;

    /// <summary>The push of all points together.</summary>
    public float Impulse;

    public int PointCount;

    /// <summary>Where they touch, in the world; <see cref="PointCount"/> of them count.</summary>
    public ContactPoints Points;

    [InlineArray(4)]
    public struct ContactPoints
    {
        private Vector3 first;
    }
}

/// <summary>A dynamic body within a trigger volume. It is told of in every step while they overlap.</summary>
public readonly record struct TriggerEvent(int BodyA, int BodyB);
