using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Halcyon.Session;

/// <summary>Where an entity's body stands in the physics world of this step; -1 when it has none.</summary>
public struct HcRigidbodyIndex : IComponent
{
    public int index;

    public readonly Body In(PhysicsWorld physics) => new(physics, index);
}

/// <summary>Tells the entities their bodies after each build, so that the rules need not search.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<PhysicsBuildSystem>]
public sealed class HcCacheRigidbodyIndexSystem(World world) : EntitySystem(world)
{
    private readonly Query indices = world.Query<HcRigidbodyIndex>();

    protected override void OnUpdate()
    {
        foreach (var row in indices)
        {
            row.Write<HcRigidbodyIndex>().index = -1;
        }

        var bodies = World.System<PhysicsBuildSystem>().PhysicsWorld.Bodies;
        for (var index = 0; index < bodies.Length; index++)
        {
            if (Entities.Has<HcRigidbodyIndex>(bodies[index].Entity))
            {
                Entities.Write<HcRigidbodyIndex>(bodies[index].Entity).index = index;
            }
        }
    }
}
