using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bots;

/// <summary>
/// A bot's body: it watches the bot's vehicle, lets the brain decide, and holds what the bot presses. All of it happens once in each
/// frame that saw a new tick.
/// </summary>
public sealed class Agent : SimulationObserverBehaviour
{
    private const float GivenUpSeconds = 10;

    private readonly Dictionary<Action, ActionExecutor?> executors = [];
    private AISessionState? sessionState;
    private Xorshift random = new(1);
    private uint lastTick;
    private Entity givenUp;
    private float givenUpUntil;
    private PlayerInput input;

    public AgentProfile? profile { get; private set; }

    public Brain? brain { get; private set; }

    public Navigator? navigator { get; private set; }

    public Shooter? shooter { get; private set; }

    public TraitsSystem? traitsSystem { get; private set; }

    public AgentTraits traits { get; } = new();

    /// <summary>The id of the player whom the bot plays.</summary>
    public int id { get; private set; }

    public Vector3 position { get; private set; }

    public Quaternion rotation { get; private set; } = Quaternion.Identity;

    /// <summary>The vehicle's forward, along the ground.</summary>
    public Vector3 direction { get; private set; } = Vector3.UnitZ;

    public Vector3 velocity { get; private set; }

    /// <summary>Along the direction; negative in reverse.</summary>
    public float speed { get; private set; }

    public bool isOnGround { get; private set; }

    public VehicleMechanicsActionStates actionState { get; private set; }

    /// <summary>Of the vehicle's collider, in its own space.</summary>
    public (Vector3 Min, Vector3 Max) bounds { get; private set; }

    public float maxSpeed { get; private set; }

    public float jumpImpulse { get; private set; }

    public float maxJumpHeight { get; private set; }

    /// <summary>The degrees that the vehicle turns in a second.</summary>
    public float maxSteeringAngle { get; private set; }

    /// <summary>What the bot presses.</summary>
    public ref PlayerInput playerInput => ref input;

    public Entity TargetEntity { get; private set; }

    /// <summary>The seconds of the match.</summary>
    public float Now { get; private set; }

    /// <summary>The seconds since the bot last looked.</summary>
    public float DeltaTime { get; private set; }

    public IHcSession Session => HalcyonSession;

    public EntityManager Entities => EntityManager;

    public PhysicsWorld Physics => PhysicsWorld;

    public GameManagers Managers => sessionState!.GameManagers!;

    /// <summary>Before the first frame.</summary>
    public void Init(AISessionState session, int playerId, AgentProfile? ownProfile = null)
    {
        (sessionState, id, profile) = (session, playerId, ownProfile);
        random = new Xorshift(session.Seed ^ ((uint)playerId * 2654435761) | 1);
        random.NextUInt();
    }

    /// <summary>Takes no more notice of a target for a while.</summary>
    public void GiveUp(Entity target) => (givenUp, givenUpUntil) = (target, Now + GivenUpSeconds);

    public bool HasGivenUp(Entity target) => target == givenUp && Now < givenUpUntil;

    /// <summary>A whole number from 0 (included) to the end (excluded), the same in each match with the same seed.</summary>
    public int NextRandom(int end) => random.NextInt(end);

    /// <summary>The bot's own executor of an action; none if it can't do that.</summary>
    public ActionExecutor? GetOrCreateExecutor(Action action)
    {
        if (!executors.TryGetValue(action, out var executor))
        {
            executors[action] = executor = CreateExecutor(action);
        }

        return executor;
    }

    private ActionExecutor? CreateExecutor(Action action) =>
        profile!.actionsProfile.actionsList.Find(definition => definition.executor.action == action)?.executor.Copy<ActionExecutor>();

    protected override bool CacheSystems(World simulationWorld) => sessionState is { TraitsSystem: not null, GameManagers: not null };

    protected override void OnSimulationTick(uint simulationTick, EntityManager entityManager, Entity vehicle)
    {
        var time = Session.GetTimeComponent();
        DeltaTime = (lastTick == 0 ? 1 : simulationTick - lastTick) * time.fixedDeltaTime;
        Now = simulationTick * time.fixedDeltaTime;
        lastTick = simulationTick;
        if (!TryReadVehicle(vehicle))
        {
            return;
        }

        traitsSystem = sessionState!.TraitsSystem;
        traits.Update(traitsSystem!, vehicle);
        if (brain is null)
        {
            TakeProfile();
        }

        brain!.Update();
        navigator!.Update();
        shooter!.Update();
    }

    protected override void OnUpdate(EntityManager entityManager, Entity vehicle)
    {
    }

    protected override void OnDisable() => brain?.Reset();

    private void TakeProfile()
    {
        profile ??= sessionState!.Profile;
        navigator = new Navigator(this);
        shooter = new Shooter(this);
        brain = profile.brainProfile.CreateBrain(this);
    }

    private bool TryReadVehicle(Entity vehicle)
    {
        var body = Entities.BodyOf(vehicle, Physics);
        if (!body.IsDynamic)
        {
            return false;
        }

        if (TargetEntity != vehicle)
        {
            TargetEntity = vehicle;
            bounds = BoundsOf(body.Collider);
        }

        ref readonly var status = ref Entities.Read<VehicleMechanicsStatus>(vehicle);
        ref readonly var movement = ref Entities.Read<VehicleMechanicsData>(vehicle).Movement;
        (position, rotation, velocity) = (body.Position, body.Rotation, body.LinearVelocity);
        direction = VehicleMechanicsStatusUtils.GetForwardProjectedOnGround(status, body);
        speed = Vector3.Dot(velocity, direction);
        (isOnGround, actionState) = (status.IsOnGround, status.ActionState);
        (maxSpeed, jumpImpulse, maxJumpHeight) = (movement.MaxSpeed, movement.JumpImpulse, movement.JumpHeight);
        maxSteeringAngle = movement.TurnSpeedRadians * Scalar.RadiansToDegrees;
        (Transform.Position, Transform.Rotation) = (position, rotation);
        return true;
    }

    private static (Vector3 Min, Vector3 Max) BoundsOf(Collider? collider)
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (var shape in collider?.Shapes ?? [])
        {
            foreach (var point in shape.Points)
            {
                min = Vector3.Min(min, point - new Vector3(shape.Radius));
                max = Vector3.Max(max, point + new Vector3(shape.Radius));
            }
        }

        return (min, max);
    }
}
