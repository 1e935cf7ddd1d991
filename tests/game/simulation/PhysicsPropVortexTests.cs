using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public sealed class PhysicsPropVortexTests() : SessionFixture(SimulationSystemOrder.All)
{
    /// <summary>Outwards of the sphere a prop is drawn in, inwards it is pushed out, and both ways it swirls a little.</summary>
    [Theory]
    [InlineData(10, 0, 0)]
    [InlineData(20, -0.06f, -0.0006f)]
    [InlineData(5, 0.03f, 0.0003f)]
    [InlineData(0, 0, 0)]
    public void PropsAreDrawnToASphereAboveTheLevel(float distance, float pushX, float pushZ)
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) => context.RequestSystem<PhysicsPropVortexSystem>());
        Entities.Add(Entities.Create(), new PhysicsSettings { SolverIterations = 1 });
        var prop = Entities.Create();
        Entities.Add<PhysicsPropEntity>(prop);
        Entities.Add(prop, new Translation { Value = new Vector3(distance, 20, 0) });
        Entities.Add(prop, new Rotation { Value = Quaternion.Identity });
        Entities.Add<PhysicsVelocity>(prop);
        Entities.Add(prop, PhysicsMass.SolidBox(mass: 0.5f, Vector3.One));
        Entities.Add<HcRigidbodyIndex>(prop);
        RunFrame();

        var expected = new Vector3(pushX, 0, pushZ) * Step / 0.5f;
        Assert.Equal(0, Vector3.Distance(expected, Entities.Read<PhysicsVelocity>(prop).Linear), 1e-6f);
    }
}
