using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>Gives the entities the places and velocities of their bodies.</summary>
[UpdateAlways, UpdateAfter<PhysicsStepSystem>]
public sealed class PhysicsExportSystem(World world) : EntitySystem(world)
{
    /// <summary>Writes all dynamic bodies back now; for those who step the world themselves.</summary>
    public void Export()
    {
        var physics = World.System<PhysicsBuildSystem>().PhysicsWorld;
        for (var index = 0; index < physics.DynamicCount; index++)
        {
            ref readonly var body = ref physics.Bodies[index];
            if (Entities.Has<PhysicsVelocity>(body.Entity))
            {
                Entities.Write<Translation>(body.Entity).Value = body.Pose.Position;
                Entities.Write<Rotation>(body.Entity).Value = body.Pose.Rotation;
                Entities.Write<PhysicsVelocity>(body.Entity) = new PhysicsVelocity
                {
                    Linear = physics.Velocities[index].Linear,
                    Angular = physics.Velocities[index].Angular,
                };
            }
        }
    }

    protected override void OnUpdate() => Export();
}
