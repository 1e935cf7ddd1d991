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

    /// <summary>Lets time pass for a stun.</summary>
    /// <param name="stunnable">The stun, if there is any.</param>
    /// <param name="gravityFactor">Becomes normal when the stun ends.</param>
    /// <param name="table">The kinds of stun.</param>
    /// <param name="deltaTime">The seconds of the tick.</param>
    /// <param name="hasStarted">Whether it begins in this tick, so that its damage is due.</param>
    /// <returns>Whether it acts in this tick.</returns>
    public static bool UpdateStunTimer(
        ref StunnableComponent stunnable,
        ref PhysicsGravityFactor gravityFactor,
        StunnedStatesTable table,
        float deltaTime,
        out bool hasStarted)
    {
        hasStarted = stunnable.StunnedTimer <= RequestedTimer && stunnable.CurrentStunnedStateId != StunnedStatesTable.NullStateId;
        if (hasStarted)
        {
            stunnable.StunnedTimer = table[stunnable.CurrentStunnedStateId].Duration;
        }
        else if (!stunnable.IsStunned)
        {
            return false;
        }

        stunnable.StunnedTimer -= deltaTime;
        if (stunnable.StunnedTimer > 0)
        {
            return true;
        }

        StopStunTarget(ref stunnable, ref gravityFactor);
        return false;
    }

    /// <summary>Floats, spins and slows a stunned vehicle.</summary>
    public static void UpdateStunned(
        in StunnableComponent stunnable,
        ref PhysicsGravityFactor gravityFactor,
        in StunnedStateData state,
        PhysicsWorld physics,
        int rigidBodyIndex,
        float deltaTime)
    {
        gravityFactor.Value = state.GravityFactor;
        if (state.GravityFactor < 1)
        {
            UpdateGravityControl(state, physics, rigidBodyIndex);
        }

        var progress = stunnable.GetStunnedTimerPercent(state);
        UpdateAnimation(float3Ext.up, state.YawAnimationData, progress, physics, rigidBodyIndex);
        UpdateAnimation(float3Ext.right, state.PitchAnimationData, progress, physics, rigidBodyIndex);
        UpdateAnimation(float3Ext.forward, state.RollAnimationData, progress, physics, rigidBodyIndex);
        UpdateStopMomentum(state, physics, rigidBodyIndex, deltaTime);
    }

    /// <summary>Keeps a floating vehicle within its band of heights, and from rising or falling fast.</summary>
    private static void UpdateGravityControl(in StunnedStateData state, PhysicsWorld physics, int rigidBodyIndex)
    {
        var height = physics.GetPosition(rigidBodyIndex).Y;
        var velocity = physics.GetLinearVelocity(rigidBodyIndex);
        var push = height <= state.HeightRange.X ? 1 : height >= state.HeightRange.Y ? -1 : 0;
        var speed = velocity.Y + (push * state.VerticalVelocityRange.Y);
        velocity.Y = Scalar.Clamp(speed, state.VerticalVelocityRange.X, state.VerticalVelocityRange.Y);
        physics.SetLinearVelocity(rigidBodyIndex, velocity);
    }

    private static void UpdateAnimation(
        Vector3 axis, in StunnedStateRotationAnimationData animation, float progress, PhysicsWorld physics, int rigidBodyIndex)
    {
        if (!animation.Enabled)
        {
            return;
        }

        if (animation.AbsoluteRotation)
        {
            var spin = physics.GetAngularVelocity(rigidBodyIndex);
            physics.SetAngularVelocity(rigidBodyIndex, spin - (axis * spin));
        }

        var share = animation.Animation?.Evaluate(progress) ?? 0;
        physics.ApplyAngularImpulse(rigidBodyIndex, axis * (physics.GetMass(rigidBodyIndex) * share * animation.AngularVelocity));
    }

    /// <summary>Takes speed from a vehicle that slides, but not from one that only falls on its wheels.</summary>
    private static void UpdateStopMomentum(in StunnedStateData state, PhysicsWorld physics, int rigidBodyIndex, float deltaTime)
    {
        var velocity = physics.GetLinearVelocity(rigidBodyIndex);
        var up = physics.GetRotation(rigidBodyIndex).Up();
        var way = velocity.ProjectOnPlane(up).NormalizedSafe(up);
        var slowing = state.StopMomentumPercent * Vector3.Dot(velocity, way) / state.Duration;
        physics.SetLinearVelocity(rigidBodyIndex, velocity - (way * (slowing * deltaTime)));
    }
}
