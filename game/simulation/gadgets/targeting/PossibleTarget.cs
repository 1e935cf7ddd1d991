using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What gadgets must know of something that they might aim at. It is gathered once a tick for all of them.</summary>
public readonly record struct PossibleTarget(
    Entity Entity,
    RigidPose Pose,
    TargetableData Targetable,
    StunnableComponent Stunnable,
    float Health,
    TeamComponent Team);
