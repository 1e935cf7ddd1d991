using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>The speeds of two bodies that touch. A copy, so that the processor keeps them at hand while the contact is solved.</summary>
internal struct BodyPair(in SolverBody a, in SolverBody b)
{
    private Vector3 linearA = a.Linear;
    private Vector3 angularA = a.Angular;
    private Vector3 linearB = b.Linear;
    private Vector3 angularB = b.Angular;
    private readonly float inverseMassA = a.InverseMass;
    private readonly float inverseMassB = b.InverseMass;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly void Return(ref SolverBody a, ref SolverBody b)
    {
        (a.Linear, a.Angular) = (linearA, angularA);
        (b.Linear, b.Angular) = (linearB, angularB);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Push(in ContactRow row, float impulse)
    {
        linearA += row.Direction * (inverseMassA * impulse);
        angularA += row.SpinA * impulse;
        linearB -= row.Direction * (inverseMassB * impulse);
        angularB -= row.SpinB * impulse;
    }

    /// <summary>Brakes the bodies along a row of friction, as far as the load allows.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Solve(ref ContactRow row, float limit)
    {
        var before = row.Impulse;
        row.Impulse = Math.Clamp(before - (row.Mass * Speed(row)), -limit, limit);
        Push(row, row.Impulse - before);
    }

    /// <summary>Keeps the bodies from closing a gap too fast, or pushes them out of each other.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Solve(ref ContactRow row, float way, float deltaTime, in ContactSpring spring)
    {
        var gap = row.Separation + way;
        var before = row.Impulse;
        var change = gap > 0
            ? row.Mass * (Speed(row) + (gap / deltaTime))
            : (row.Mass * spring.Hardness * (Speed(row) + spring.PushOut(gap))) + (spring.Softness * before);
        row.Impulse = MathF.Max(0, before - change);
        Push(row, row.Impulse - before);
    }

    /// <summary>How fast the bodies part along the row.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private readonly float Speed(in ContactRow row) =>
        Vector3.Dot(row.Direction, linearA - linearB) + Vector3.Dot(row.TurnA, angularA) - Vector3.Dot(row.TurnB, angularB);
}
