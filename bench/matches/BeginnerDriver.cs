/*
 * Feeds one player's session with inputs like an unpractised human's. InitState has to come first:
 * it sets the session, the id and the queries that SampleInput relies on. Every third sample with
 * a vehicle goes to Decide, which steers for the point that ChooseGoal returns, and the answer
 * then waits in a queue before it is handed out. The last place, the wanted coin and the counters
 * for hanging carry over from one decision to the next.
 */
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Matches;

/// <summary>
/// Plays as people do in their first match: with full steering or none, a quarter of a second late, and with a gadget that goes off
/// by chance. Fetches three coins that are in sight and brings them home.
/// </summary>
internal sealed class BeginnerDriver(int seed) : IHcPlayerState, IHcPlayerInputSampler<PlayerInputComponent>
{
    private const int TicksBetweenDecisions = 3;
    private const int ReactionTicks = 8;
    private const int CoinsToBring = 3;

    /// <summary>Radians off the way to the goal that don't bother him.</summary>
    private const float Straight = 0.2f;

    /// <summary>Beyond that he takes his foot off the throttle now and then.</summary>
    private const float Behind = 2.2f;

    /// <summary>Decisions without moving, until he notices that he hangs.</summary>
    private const int Patience = 12;

    private const int DecisionsInReverse = 7;

    private readonly Random random = new(seed);
    private readonly Queue<PlayerInput> pressed = new();
    private IHcSession session = null!;
    private Query zones = null!;
    private Query coins = null!;
    private int id;
    private int ticks;
    private int stuck;
    private int reversing;
    private Vector3 place;
    private Entity coin;
    private PlayerInput decided;

    public void InitState(IHcSession ownSession, IHcPlayer player)
    {
        session = ownSession;
        id = session.GetPlayerId(player);
        zones = session.EntityManager.Query<CoinDropZoneEntity, TeamComponent, Translation>();
        coins = session.EntityManager.Query<CollectableComponent, Translation>();
        session.RegisterPlayerInputSampler(player, this);
    }

    public void DestroyState(IHcSession ownSession, IHcPlayer player) => session.UnregisterPlayerInputSampler<PlayerInputComponent>(player);

    public PlayerInputComponent SampleInput()
    {
        var vehicle = session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(id);
        // Without a vehicle && skips ticks++, so the count stands still and the last decision is
        // queued again.
        if (!vehicle.IsNull && ticks++ % TicksBetweenDecisions == 0)
        {
            decided = Decide(session.EntityManager, vehicle);
        }

        pressed.Enqueue(decided);
        // The first eight samples give default, which has no throttle and therefore brakes; the
        // ninth hands out what the first one queued.
        var input = pressed.Count > ReactionTicks ? pressed.Dequeue() : default;
        return new PlayerInputComponent { input = input with { IsReady = true, Brake = input.Throttle == 0 } };
    }

    private PlayerInput Decide(EntityManager entities, Entity vehicle)
    {
        var before = place;
        place = entities.Read<Translation>(vehicle).Value;
        var forward = Vector3.Transform(Vector3.UnitZ, entities.Read<Rotation>(vehicle).Value);
        var way = ChooseGoal(entities, vehicle, forward) - place;
        // Signed angle in the ground plane, from cross and dot product. Facing +Z with the goal
        // towards +X gives Atan2(-1, 0), about -1.57, which is answered with a steering of 1.
        var angle = MathF.Atan2((forward.X * way.Z) - (forward.Z * way.X), (forward.X * way.X) + (forward.Z * way.Z));

        var canDrive = !entities.Read<StunnableComponent>(vehicle).IsStunned && entities.Read<HealthComponent>(vehicle).Health > 0;
        // Counts decisions in a row with less than 0.2 of movement; a stun, no health or reversing
        // sets it back to 0. The thirteenth sets off seven decisions in reverse, itself included.
        stuck = canDrive && reversing == 0 && Vector3.Distance(before, place) < 0.2f ? stuck + 1 : 0;
        if (stuck > Patience)
        {
            (stuck, reversing) = (0, DecisionsInReverse);
        }

        if (reversing > 0)
        {
            reversing--;
            // Steers opposite to forward driving, because a vehicle going backwards turns its nose
            // the other way.
            return new PlayerInput { Throttle = -1, Steering = angle < 0 ? -1 : 1 };
        }

        // Past 2.2 radians the throttle follows the tick count, on for 0 to 29 and off for 30 to
        // 59. The gadget has a chance of 1 in 20 per decision and stays pressed for the samples
        // that repeat it.
        return new PlayerInput
        {
            Throttle = MathF.Abs(angle) < Behind || ticks / 30 % 2 == 0 ? 1 : 0,
            Steering = angle > Straight ? -1 : angle < -Straight ? 1 : 0,
            Gadget = random.Next(20) == 0,
        };
    }

    private Vector3 ChooseGoal(EntityManager entities, Entity vehicle, Vector3 forward)
    {
        var goal = place;
        if (entities.Read<CollectorComponent>(vehicle).collectablesCount >= CoinsToBring)
        {
            foreach (var zone in zones)
            {
                goal = zone.Read<TeamComponent>().Value == entities.Read<TeamComponent>(vehicle).Value ? zone.Read<Translation>().Value : goal;
            }

            return goal;
        }

        var least = float.MaxValue;
        // Kept apart, because the loop overwrites coin while rows are still compared with the
        // previous choice.
        var favourite = coin;
        foreach (var row in coins)
        {
            if (row.Read<CollectableComponent>().state != CollectableState.Idle)
            {
                continue;
            }

            var way = row.Read<Translation>().Value - place;
            var isInSight = Vector3.Dot(Vector3.Normalize(way with { Y = 0 }), forward) > 0.3f;
            // A coin in sight at 20 costs 20 and beats one behind him at 10, which costs 25. The
            // previous choice at 14 in sight costs 9.8 and beats a new one at 10, so he doesn't
            // waver between two.
            var effort = way.Length() * (isInSight ? 1 : 2.5f) * (row.Entity == favourite ? 0.7f : 1);
            if (effort < least)
            {
                (least, goal, coin) = (effort, row.Read<Translation>().Value, row.Entity);
            }
        }

        return goal;
    }
}
