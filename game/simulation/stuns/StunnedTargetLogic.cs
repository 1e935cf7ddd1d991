using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>How a stun begins, acts and ends.</summary>
public static class StunnedTargetLogic
{
    private const float RequestedTimer = -1;

    /// <summary>Lets a stun begin in the next tick, in place of the present one.</summary>
    public static void StartStunTarget(ref StunnableComponent stunnable, int stunnedStateId, DamageData damage, Entity source) =>
        stunnable = new StunnableComponent
        {
            CurrentStunnedStateId = stunnedStateId,
            StunnedTimer = RequestedTimer,
            CurrentDamageData = damage,
            StunnedSourceEntity = source,
        };

    public static void StopStunTarget(ref StunnableComponent stunnable, ref PhysicsGravityFactor gravityFactor)
    {
        stunnable.CurrentStunnedStateId = StunnedStatesTable.NullStateId;
        stunnable.StunnedTimer = 0;
        gravityFactor.Value = 1;
    }

    /// <summary>Lets a stun begin that was asked for in the last tick. True if there is one: then its damage is due.</summary>
    public static bool UpdateStartStunned(ref StunnableComponent stunnable, StunnedStatesTable table)
    {
        if (stunnable.StunnedTimer > RequestedTimer || stunnable.CurrentStunnedStateId == StunnedStatesTable.NullStateId)
        {
            return false;
        }

        stunnable.StunnedTimer = Scalar.Max(table[stunnable.CurrentStunnedStateId].Duration, 0);
        return true;
    }

    /// <summary>Lets time pass for a stun. True while it acts.</summary>
    public static bool UpdateStunTimer(ref StunnableComponent stunnable, ref PhysicsGravityFactor gravityFactor, float deltaTime)
    {
        if (stunnable.StunnedTimer < 0 || stunnable.CurrentStunnedStateId == StunnedStatesTable.NullStateId)
        {
            return false;
        }

        stunnable.StunnedTimer -= deltaTime;
        if (stunnable.StunnedTimer > 0)
        {
            return true;
        }

        // Also one that never lasted: it took the place of another, whose gravity must not stay.
        StopStunTarget(ref stunnable, ref gravityFactor);
        return false;
    }

    /// <summary>Floats, spins and slows a stunned vehicle.</summary>
    public static void UpdateStunned(
        in StunnableComponent stunnable,
        ref PhysicsGravityFactor gravityFactor,
        in StunnedStateData state,
        Body body,
        float deltaTime)
    {
        gravityFactor.Value = state.GravityFactor;
        if (state.GravityFactor < 1)
        {
            UpdateGravityControl(state, body);
        }

        var progress = stunnable.GetStunnedTimerPercent(state);
        UpdateAnimation(float3Ext.up, state.YawAnimationData, progress, body);
        UpdateAnimation(float3Ext.right, state.PitchAnimationData, progress, body);
        UpdateAnimation(float3Ext.forward, state.RollAnimationData, progress, body);
        UpdateStopMomentum(state, body, deltaTime);
    }

    /// <summary>Keeps a floating vehicle within its band of heights, and from rising or falling fast.</summary>
    private static void UpdateGravityControl(in StunnedStateData state, Body body)
    {
        var height = body.Position.Y;
        var velocity = body.LinearVelocity;
        var push = height <= state.HeightRange.X ? 1 : height >= state.HeightRange.Y ? -1 : 0;
        var speed = velocity.Y + (push * state.VerticalVelocityRange.Y);
        velocity.Y = Scalar.Clamp(speed, state.VerticalVelocityRange.X, state.VerticalVelocityRange.Y);
        body.LinearVelocity = velocity;
    }

    private static void UpdateAnimation(
        Vector3 axis, in StunnedStateRotationAnimationData animation, float progress, Body body)
    {
        if (!animation.Enabled)
        {
            return;
        }

        if (animation.AbsoluteRotation)
        {
            var spin = body.AngularVelocity;
            body.AngularVelocity = spin - (axis * spin);
        }

        var share = animation.Animation?.Evaluate(progress) ?? 0;
        body.Turn(axis * (body.Mass * share * animation.AngularVelocity));
    }

    /// <summary>Takes speed from a vehicle that slides, but not from one that only falls on its wheels.</summary>
    private static void UpdateStopMomentum(in StunnedStateData state, Body body, float deltaTime)
    {
        var velocity = body.LinearVelocity;
        var up = body.Rotation.Up();
        var way = velocity.ProjectOnPlane(up).NormalizedSafe(up);
        var slowing = state.StopMomentumPercent * Vector3.Dot(velocity, way) / state.Duration;
        body.LinearVelocity = velocity - (way * (slowing * deltaTime));
    }
}
