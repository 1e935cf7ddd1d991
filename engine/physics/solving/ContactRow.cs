using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>One direction at one point in which two bodies push each other.</summary>
internal struct ContactRow
{
    internal Vector3 Direction;

    /// <summary>The impulse that changes the speed along the direction by 1.</summary>
    internal float Mass;

    // How a push along the direction turns each body, and the spin that it gives.
    internal Vector3 TurnA;
    internal Vector3 TurnB;
    internal Vector3 SpinA;
    internal Vector3 SpinB;

    /// <summary>The gap when the step began.</summary>
    internal float Separation;

    /// <summary>The push of the current part of the step. The next part begins with it.</summary>
    internal float Impulse;

    /// <summary>The push of the whole step.</summary>
    internal float Total;

    internal static ContactRow Push(in SolverBody a, in SolverBody b, Vector3 direction, Vector3 armA, Vector3 armB, float separation = 0)
    {
        var row = Twist(a, b, Vector3.Cross(armA, direction), Vector3.Cross(armB, direction), a.InverseMass + b.InverseMass);
        row.Direction = direction;
        row.Separation = separation;
        return row;
    }

    /// <summary>Only turns the bodies, against each other.</summary>
    internal static ContactRow Twist(in SolverBody a, in SolverBody b, Vector3 turnA, Vector3 turnB, float inverseMass = 0)
    {
        var row = new ContactRow { TurnA = turnA, TurnB = turnB, SpinA = a.SpinFrom(turnA), SpinB = b.SpinFrom(turnB) };
        var yielding = inverseMass + Vector3.Dot(turnA, row.SpinA) + Vector3.Dot(turnB, row.SpinB);
        row.Mass = yielding > 0 ? 1 / yielding : 0;
        return row;
    }

    /// <summary>How far they have parted since the step began.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly float Way(in SolverBody a, in SolverBody b) =>
        Vector3.Dot(Direction, a.Way - b.Way) + Vector3.Dot(TurnA, a.Turn) - Vector3.Dot(TurnB, b.Turn);
}
