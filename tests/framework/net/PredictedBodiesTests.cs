/*
 * Plays a server and a client over a simulated connection that loses packets, and checks that a
 * crate pushed by the client moves there at once, moves without jumps and comes to rest where the
 * server has it. AddRules builds the ground and the crate by hand in the world of a session.
 * CrateRule turns the players' inputs into impulses just before the physics step, and CrateKind
 * carries the body's place and speed between the worlds as whole numbers. The test steers all of
 * this through one captured variable, push.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>A crate of the level that the first player pushes about: clients compute its body ahead and put it back.</summary>
public sealed class PredictedBodiesTests : CartMatch
{
    [Fact]
    public void AClientPushesABodyWithoutWaitingAndSeesItWhereTheServerHasIt()
    {
        (Configuration.UseSimulator, Configuration.SimulatorPacketDropPercentage) = (true, 5);
        StartServer();
        // The lambda below captures this variable, so a later assignment changes the player's
        // input without joining again.
        var push = 0f;
        var player = Join(controls: () => new CartInput { Push = push });
        // A position that is not a number counts as not being there yet; the frames after this
        // give the crate, made at height 2, time to settle.
        RunUntil(() => player.Plays && !float.IsNaN(PositionOf(player.Entities, player.Id)));
        RunFrames(240);
        // Save cuts off less than 0.001 on each axis, which is at most about 0.0017 over three
        // axes, so 0.002 is just wide enough.
        Assert.Equal(CrateOf(ServerEntities), CrateOf(player.Entities), new Near(0.002f));

        push = 1;
        var before = CrateOf(player.Entities);
        RunFrames(2);
        Assert.True(CrateOf(player.Entities).X > before.X);

        var jumps = new List<float>();
        for (var frame = 0; frame < 1200; frame++)
        {
            // Pushes 120 frames one way and 120 back: frame 119 gives 1, frame 120 gives -1, frame
            // 240 gives 1 again. The 1200 frames hold five such rounds.
            push = frame / 60 % 4 < 2 ? 1 : -1;
            before = CrateOf(player.Entities);
            RunFrames(1);
            jumps.Add(Vector3.Distance(CrateOf(player.Entities), before));
        }

        // A correction by the server would show up as a leap within one frame, so the largest step
        // is what counts.
        Assert.True(jumps.Max() < 0.1f, $"{jumps.Max()}");
        push = 0;
        RunFrames(300);
        Assert.Equal(CrateOf(ServerEntities), CrateOf(player.Entities), new Near(0.002f));
        Assert.Equal(0, WrongRecords);
    }

    private protected override HcNetEntityKind[] OtherKinds() => [new MotionKind<Stone>(), new CrateKind()];

    private protected override void AddRules(HcSession session)
    {
        var entities = session.EntityManager;
        var ground = entities.Create();
        entities.Add(ground, new Translation { Value = new Vector3(0, -0.5f, 0) });
        entities.Add(ground, new Rotation { Value = Quaternion.Identity });
        entities.Add(ground, new PhysicsCollider { Value = Collider.Box(new Vector3(1000, 1, 1000), CollisionFilter.Everything) });

        // Each session makes its own crate instead of waiting for a spawn; the constant hash 7
        // below marks it alike wherever this method runs.
        var crate = HcNetUtility.CreatePredictedNetworkEntity<Crate>(entities);
        entities.Add(crate, new Translation { Value = new Vector3(0, 2, 0) });
        entities.Add(crate, new Rotation { Value = Quaternion.Identity });
        entities.Add(crate, new PhysicsCollider { Value = Collider.Box(Vector3.One, CollisionFilter.Everything) });
        entities.Add<PhysicsVelocity>(crate);
        entities.Add(crate, PhysicsMass.SolidBox(1, Vector3.One));
        entities.Add<HcRigidbodyIndex>(crate);
        entities.Add<HcNetPredictedPhysicsState>(crate);
        entities.Add(entities.Create(), new HcNetPreExistingEntity { netEntity = crate, uniqueHash = 7 });

        // CrateRule is ordered against the physics step system and looks it up in every update, so
        // the physics systems are queued before it.
        session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        base.AddRules(session);
        session.QueueWorldModifier((_, context) => context.RequestSystem<CrateRule>());
    }

    private static Vector3 CrateOf(EntityManager entities) => entities.Read<Translation>(entities.SingletonEntity<Crate>()).Value;

    private struct Crate : IComponent;

    /// <summary>
    /// Place and linear speed in thousandths. Rotation and angular velocity are not carried, so
    /// Apply leaves them as they are.
    /// </summary>
    private struct CrateSnapshot : IHcNetEntitySnapshotData
    {
        public uint tick;
        public int X;
        public int Y;
        public int Z;
        public int SpeedX;
        public int SpeedY;
        public int SpeedZ;

        public uint Tick { readonly get => tick; set => tick = value; }
    }

    private struct CrateRequest : IHcNetEntitySpawnRequest<CrateSnapshot>
    {
        public int NetEntId { get; set; }

        public CrateSnapshot Snapshot { get; set; }
    }

    private sealed class CrateKind() : HcNetEntityKind<Crate, CrateSnapshot, CrateRequest>(capacity: 1)
    {
        protected internal override Query WithReplicated(Query query) => query.With<Translation, PhysicsVelocity>();

        /// <summary>
        /// The casts cut towards zero: 1.2345 becomes 1234 and -1.2345 becomes -1234. Apply must
        /// divide by the same 1000.
        /// </summary>
        protected internal override void Save(Row entity, ref CrateSnapshot snapshot, HcNetReferenceResolver references)
        {
            var place = entity.Read<Translation>().Value * 1000;
            var speed = entity.Read<PhysicsVelocity>().Linear * 1000;
            (snapshot.X, snapshot.Y, snapshot.Z) = ((int)place.X, (int)place.Y, (int)place.Z);
            (snapshot.SpeedX, snapshot.SpeedY, snapshot.SpeedZ) = ((int)speed.X, (int)speed.Y, (int)speed.Z);
        }

        protected internal override void Apply(Row entity, in CrateSnapshot snapshot, HcNetReferenceResolver references)
        {
            entity.Write<Translation>().Value = new Vector3(snapshot.X, snapshot.Y, snapshot.Z) / 1000;
            entity.Write<PhysicsVelocity>().Linear = new Vector3(snapshot.SpeedX, snapshot.SpeedY, snapshot.SpeedZ) / 1000;
        }
    }

    /// <summary>
    /// Runs before the step so that an input acts in the tick it belongs to and not one tick later.
    /// </summary>
    [UpdateIn<HcNetEntityPredictionGroup>, UpdateBefore<HcNetPhysicsStepSystem>]
    private sealed class CrateRule(World world) : HcNetPredictionUpdateSystem(world)
    {
        private readonly Query crates = world.Query<Crate, HcRigidbodyIndex>();
        private readonly Query players = world.Query<HcSimulationPlayer, CartInputComponent>();

        protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
        {
            var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
            foreach (var crate in crates)
            {
                foreach (var player in players)
                {
                    var push = player.Read<CartInputComponent>().Input.Push;
                    // Impulses of several players add up; on a mass of 1, a full push changes the
                    // speed by 0.2 per tick.
                    physics.ApplyLinearImpulse(crate.Read<HcRigidbodyIndex>().index, new Vector3(push * 0.2f, 0, 0));
                }
            }
        }
    }

    private sealed class Near(float distance) : IEqualityComparer<Vector3>
    {
        public bool Equals(Vector3 left, Vector3 right) => Vector3.Distance(left, right) < distance;

        /// <summary>
        /// Values that count as equal must not differ in their hash, and nearness allows no finer
        /// hash than a constant.
        /// </summary>
        public int GetHashCode(Vector3 value) => 0;
    }
}
