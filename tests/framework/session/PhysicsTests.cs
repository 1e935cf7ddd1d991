/*
 * Checks that the physics systems can be put into the fixed step group and taken out again, and
 * that bodies and entities find each other. Both changes are queued, so they only happen in the
 * next frame, ahead of its steps.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class PhysicsTests : SessionFixture
{
    [Fact]
    public void PhysicsTakesItsPlaceInTheFixedStepAndLeavesIt()
    {
        var steps = Session.SimulationWorld.System<HcFixedStepGroup>();
        // A copy, because the group's members change before the comparison at the end.
        var before = steps.Members.ToArray();
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        RunFrame();

        Assert.Equal(HcSystemOrder.Framework, steps.Members.Select(member => member.GetType()));

        Session.QueueWorldModifier(new HcRemovePhysicsSystemsModifier());
        RunFrame();
        Assert.Equal(before, steps.Members);
    }

    [Fact]
    public void EntitiesKnowTheirBodies()
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        var (ghost, first, second) = (Add(hasBody: false), Add(hasBody: true), Add(hasBody: true));

        // One frame adds the systems and makes the first step, so gravity has acted once: -9.81 *
        // 0.25 = -2.4525.
        RunFrame();

        var bodies = Session.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld.Bodies;
        Assert.Equal(-1, Entities.Read<HcRigidbodyIndex>(ghost).index);
        Assert.Equal(first, bodies[Entities.Read<HcRigidbodyIndex>(first).index].Entity);
        Assert.Equal(second, bodies[Entities.Read<HcRigidbodyIndex>(second).index].Entity);
        Assert.Equal(-9.81f * Step, Entities.Read<PhysicsVelocity>(first).Linear.Y, 1e-4f);
    }

    /// <summary>
    /// Without a body the entity lacks velocity and mass. It still carries an index, which is then
    /// expected to be -1 after the step.
    /// </summary>
    private Entity Add(bool hasBody)
    {
        var entity = Entities.Create();
        Entities.Add<HcRigidbodyIndex>(entity);
        Entities.Add<Translation>(entity);
        Entities.Add(entity, new Rotation { Value = Quaternion.Identity });
        if (hasBody)
        {
            Entities.Add(entity, new PhysicsVelocity());
            Entities.Add(entity, new PhysicsMass { InverseMass = 1, InverseInertia = Vector3.One });
        }

        return entity;
    }
}
