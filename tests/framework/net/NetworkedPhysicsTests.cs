/*
 * Puts one ball into a session without a network and has a predicted rule, Kick, push it before
 * the physics step of each tick. The constructor adds the physics systems, the prediction systems
 * and Kick, then builds the ball out of the components that a body needs. The tests follow
 * velocity and position through a few frames, look into the step by callbacks, and pin down the
 * order of the systems around it.
 */
using System.Numerics;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>The physics step among the predicted rules, in a world without a network.</summary>
public sealed class NetworkedPhysicsTests : SessionFixture
{
    private readonly Entity ball;

    public NetworkedPhysicsTests()
    {
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Context().RequestSystem<Kick>();

        Entities.Add(Entities.Create(), new PhysicsSettings { SolverIterations = 4 });
        ball = Entities.Create();
        Entities.Add<Translation>(ball);
        // A default quaternion is all zeros and is no rotation, so identity has to be set.
        Entities.Add(ball, new Rotation { Value = Quaternion.Identity });
        Entities.Add<PhysicsVelocity>(ball);
        // With a mass of 1, an impulse of 2 adds exactly 2 to the velocity.
        Entities.Add(ball, PhysicsMass.SolidBox(1, Vector3.One));
        Entities.Add<HcRigidbodyIndex>(ball);
    }

    [Fact]
    public void APushBeforeTheStepMovesTheBodyInTheSameTickAndOnlyOnce()
    {
        RunFrame();
        RunFrame();

        Assert.Equal(4, Entities.Read<PhysicsVelocity>(ball).Linear.X, 1e-5f);
        // The velocity is 2 in the first step and 4 in the second. A push that came after the step
        // would give (0 + 2) * Step.
        Assert.Equal((2 + 4) * Step, Entities.Read<Translation>(ball).Value.X, 1e-5f);
    }

    [Fact]
    public void CallbacksServeOneStep()
    {
        RunFrame();
        var physics = Session.SimulationWorld.System<HcNetPhysicsStepSystem>();
        var seen = new List<string>();
        physics.EnqueuePostPhysicsCallback(world => seen.Add($"after {world.GetPosition(0).X}"));
        physics.EnqueueCallback(world => seen.Add($"between {world.GetPosition(0).X}, {world.GetLinearVelocity(0).X}"));
        RunFrame();
        RunFrame();

        // They run by kind, not in the order of enqueuing. The first sees the velocity after the
        // kick and the position before the move; then 0.5 + 4 * 0.25 = 1.5. The third frame adds
        // nothing.
        Assert.Equal(["between 0.5, 4", "after 1.5"], seen);
    }

    /// <summary>
    /// Kick needs the cached body index, so that system stands before the prediction group. The
    /// export stands behind it, so that Translation is up to date when the frame ends.
    /// </summary>
    [Fact]
    public void AStepRunsInTheOrderThatTheGameGoesBy() => Assert.Equal(
        [
            "HcPrePhysicsGroup", "HcPrePhysicsEcbs", "HcPlayerInputSystem", "HcNetEntitySpawnGroup", "PhysicsBuildSystem",
            "HcPrePhysicsStepGroup", "PhysicsStepSystem", "HcPostPhysicsStepGroup", "HcCacheRigidbodyIndexSystem",
            "HcNetEntityPredictionGroup", "PhysicsExportSystem", "HcPostPhysicsGroup", "HcPostPhysicsEcbs", "PhysicsEndSystem",
        ],
        Session.SimulationWorld.System<HcFixedStepGroup>().Members.Select(member => member.ToString()));

    [UpdateIn<HcNetEntityPredictionGroup>, UpdateBefore<HcNetPhysicsStepSystem>]
    private sealed class Kick(World world) : HcNetPredictionUpdateSystem(world)
    {
        private readonly Query bodies = world.Query<HcRigidbodyIndex>();

        protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
        {
            var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
            foreach (var row in bodies)
            {
                physics.ApplyLinearImpulse(row.Read<HcRigidbodyIndex>().index, new Vector3(2, 0, 0));
            }
        }
    }
}
