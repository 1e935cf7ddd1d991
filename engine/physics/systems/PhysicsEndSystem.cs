using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>Marks the place behind all physics of a step, for systems that declare their order by it.</summary>
[UpdateAfter<PhysicsBuildSystem>, UpdateAfter<PhysicsStepSystem>, UpdateAfter<PhysicsExportSystem>]
public sealed class PhysicsEndSystem(World world) : EntitySystem(world)
{
    protected override void OnUpdate()
    {
    }
}
