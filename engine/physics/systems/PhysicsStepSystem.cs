using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>Steps the physics world once an update. Switch it off to step the world by other rules.</summary>
[UpdateAlways, UpdateAfter<PhysicsBuildSystem>]
public sealed class PhysicsStepSystem(World world) : EntitySystem(world)
{
    /// <summary>The seconds that pass in a step.</summary>
    public float TimeStep { get; set; } = 1f / 30f;

    protected override void OnUpdate() =>
        World.System<PhysicsBuildSystem>().PhysicsWorld.Step(TimeStep, PhysicsSettings.Of(Entities));
}
