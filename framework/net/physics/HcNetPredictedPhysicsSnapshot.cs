using Zell.Engine.Physics;

namespace Zell.Halcyon.Net;

/// <summary>All that the physics world knows of a body at the start of a tick. Putting it back repeats the tick to the last bit.</summary>
public struct HcNetPredictedPhysicsSnapshot : IHcNetSnapshot
{
    /// <summary>The newest state that the server had sent of the entity by then.</summary>
    public uint lastReceivedTick;

    public RigidPose worldFromBody;
    public BodyVelocity velocity;
    public BodyMotion motionData;

    public uint Tick { get; set; }

    internal static HcNetPredictedPhysicsSnapshot Of(PhysicsWorld physics, int bodyIndex, uint tick, uint lastReceivedTick) => new()
    {
        Tick = tick,
        lastReceivedTick = lastReceivedTick,
        worldFromBody = physics.Bodies[bodyIndex].Pose,
        velocity = physics.Velocities[bodyIndex],
        motionData = physics.Motions[bodyIndex],
    };

    internal readonly void Restore(PhysicsWorld physics, int bodyIndex)
    {
        physics.Bodies[bodyIndex].Pose = worldFromBody;
        physics.Velocities[bodyIndex] = velocity;
        physics.Motions[bodyIndex] = motionData;
    }
}
