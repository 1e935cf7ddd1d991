using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Sound;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets one hear what a vehicle does and what happens to it.</summary>
public sealed class VehicleSoundExporter : HcEntitySceneObjectExporter
{
    /// <summary>Corrections may take an event back and bring it again: within so many ticks the same sound is one sound.</summary>
    private const uint TicksOfOneSound = 4;

    private readonly SoundPlayer sounds = Runtime.Current.Sounds;
    private readonly Dictionary<string, uint> latest = [];
    private readonly StunnedStateEventDispatcher stuns = new();
    private GadgetEventDispatcher gadgets = null!;
    private HealthEventDispatcher health = null!;
    private VehicleCollisionEventDispatcher collisions = null!;
    private MatchSounds? match;
    private string engineName = "";
    private string shot = "";
    private string gadgetFlight = "";
    private int engine;
    private int flight;
    private int stun;
    private int hit;
    private int roll;
    private int skid;
    private int mud;
    private int ice;
    private CollectableContainer? carrier;
    private int coins;
    private int coinsOnTheirWay;
    private bool hadTarget;
    private Vector3 velocity;
    private VehicleMechanicsStatus status;
    private uint toldTick;

    private Vector3 Place => ExportSceneObject.Transform.Position;

    private bool IsOwn => match?.IsOwn(GetComponentData<HcOwnedByPlayer>().playerId) is true;

    public override void OnCreate()
    {
        match = HalcyonSession.GetSessionState<GamemodePresentationState>()?.Sounds;
        engineName = ExportSceneObject.Get<VehicleModel>()?.model.Split('/')[^1] ?? "";
        var gadget = GetComponentData<GadgetComponent>().GadgetData?.Name ?? "";
        (shot, gadgetFlight) = ($"gadget.{gadget}-shot", $"gadget.{gadget}-flight");
        velocity = GetComponentData<PhysicsVelocity>().Linear;
        status = GetComponentData<VehicleMechanicsStatus>() with { IsOnGround = true };
        (coins, coinsOnTheirWay) = (GetComponentData<CollectorComponent>().collectablesCount, 0);
        carrier = ExportSceneObject.Get<CollectableContainer>();
        carrier?.Scored += OnScored;
        gadgets = new GadgetEventDispatcher(GetComponentData<GadgetComponent>());
        gadgets.OnGadgetExecuted += OnGadgetExecuted;
        gadgets.OnStartActivation += OnStartActivation;
        gadgets.OnStopActivation += () => Stop(ref flight);
        gadgets.OnStopCooldown += () => PlayOwn("gadget.ready");
        health = new HealthEventDispatcher(GetComponentData<HealthComponent>());
        health.OnDeadStart += OnDeadStart;
        health.OnDeadFinish += () => Play("driving.back");
        health.OnHealthChanged += OnHealthChanged;
        stuns.OnStartStunnedState += OnStunned;
        stuns.OnEndStunnedState += OnStunEnded;
        collisions = new VehicleCollisionEventDispatcher(
            GetComponentData<VehicleMechanicsStatus>(), GetComponentData<VehicleCollisionStatus>());
        collisions.OnCollision += OnCollision;
        if (HalcyonSession.GetSessionState<GamemodeSimulationState>() is { CurrentGamemodeState: GamemodeState.Playing })
        {
            // It may have come back in place of another.
            PlayOwn("driving.back");
        }
    }

    public override void OnExport()
    {
        var before = status;
        status = GetComponentData<VehicleMechanicsStatus>().AsSeenAfter(before, HalcyonSession.EntityManager, ref toldTick);
        collisions.ProcessNextVehicleStatus(status, GetComponentData<VehicleCollisionStatus>());
        gadgets.ProcessNextFrame(GetComponentData<GadgetComponent>());
        stuns.ProcessNextTargetState(GetComponentData<StunnableComponent>().AsSeen());
        health.ProcessNextHealthState(GetComponentData<HealthComponent>());
        ListenToGround(before);
        ListenToCoins();
        velocity = GetComponentData<PhysicsVelocity>().Linear;
        var hasTarget = GetComponentData<GadgetComponent>() is { HasTarget: true, IsInCooldown: false };
        if (hasTarget && !hadTarget)
        {
            PlayOwn("gadget.locked-on");
        }

        hadTarget = hasTarget;
    }

    public override void OnUpdate(float frameAlpha)
    {
        if (GetComponentData<HealthComponent>().Health <= 0 || sounds.Mixer is not { } mixer)
        {
            StopAll();
            return;
        }

        var top = GetComponentData<VehicleMechanicsData>().Movement.MaxSpeed;
        var speed = velocity.Length() / top;
        engine = mixer.IsAlive(engine) ? engine : sounds.PlayEngine(engineName, Place);
        mixer.Drive(engine, Place, speed, MathF.Abs(GetComponentData<VehicleControl>().Throttle));
        if (IsOwn)
        {
            // Tyres are heard from near only, so just those below the ear matter.
            roll = mixer.IsAlive(roll) ? roll : sounds.Play("driving.roll", volume: 0.01f);
            skid = mixer.IsAlive(skid) ? skid : sounds.Play("driving.skid", volume: 0.01f);
            var slip = MathF.Abs(Vector3.Dot(velocity, ExportSceneObject.Transform.Right));
            mixer.Set(roll, status.IsOnGround ? MathF.Min(speed, 1) : 0, 0.7f + (0.5f * speed));
            Slide(mixer, ref mud, "driving.mud", 1, speed);
            Slide(mixer, ref ice, "driving.ice", 2, speed);
            mixer.Set(skid, status.IsOnGround ? Math.Clamp((slip - 3) / 8, 0, 0.8f) : 0, 0.95f + (0.1f * speed));
        }
    }

    public override void OnDestroy()
    {
        carrier?.Scored -= OnScored;
        StopAll();
    }

    private static string Grade(float strength, float middle, float hard, string soft, string usual, string loud) =>
        strength < middle ? soft : strength < hard ? usual : loud;

    /// <summary>Two who meet make one noise; who listens hears it at the own vehicle.</summary>
    private void OnCollision()
    {
        var isFirst = match?.MayCrash() is not false;
        if (IsOwn || (isFirst && !HasMetOwn(GetComponentData<VehicleCollisionStatus>().AgainstVehicle)))
        {
            var blow = (GetComponentData<PhysicsVelocity>().Linear - velocity).Length();
            Play(Grade(blow, 8, 14, "driving.ram-soft", "driving.ram", "driving.ram-hard"));
        }
    }

    private bool HasMetOwn(in CollisionAgainstVehicle other) => other.HasResolvedCollision
        && HalcyonSession.EntityManager.TryRead<HcOwnedByPlayer>(other.ResolvedVehicleEntity, out var owner) && match?.IsOwn(owner.playerId) is true;

    private void OnGadgetExecuted()
    {
        Play(shot);
        ExciteOwner();
    }

    private void OnStartActivation()
    {
        // What counts its shots tells of each of them.
        if (GetComponentData<GadgetComponent>() is { IsTimeBasedActive: true, GadgetData.IsShootingCountBased: false })
        {
            OnGadgetExecuted();
            flight = sounds.Play(gadgetFlight, Place);
        }
    }

    private void OnDeadStart(long source)
    {
        Play("driving.wrecked");
        if (!IsOwn && match?.IsOwnNumber(source) is true)
        {
            PlayAt("gadget.wrecked-one", null);
        }
    }

    private void OnHealthChanged(float left)
    {
        if (left is 0 or 1)
        {
            return;
        }

        var source = GetComponentData<HealthComponent>().DamageSourcePlayerUniqueId;
        if (stun != 0 && hit == 0 && HalcyonSession.GetSessionState<SimulationSessionState>() is { } rules)
        {
            // A server tells only with the damage whose gadget it was.
            OnHit(rules.GetVehicleEntityForPlayerUniqueId(source));
        }

        if (!IsOwn && match?.IsOwnNumber(source) is true)
        {
            match.Excite();
            PlayAt("gadget.scored", null);
        }
    }

    private void OnStunned(int id)
    {
        ExciteOwner();
        OnStunEnded(0);
        stun = sounds.Play($"stun.{NameOf(id)}", Place);
        OnHit(GetComponentData<StunnableComponent>().StunnedSourceEntity);
    }

    /// <summary>A server doesn't tell whose stun it is, so that may be who hit the vehicle before. If his gadget stuns otherwise, it wasn't he.</summary>
    private void OnHit(Entity by)
    {
        if (HalcyonSession.EntityManager.TryRead<GadgetComponent>(by, out var gadget) && gadget.GadgetData is { } data
            && data.StunnedDataId == GetComponentData<StunnableComponent>().CurrentStunnedStateId)
        {
            hit = sounds.Play($"gadget.{data.Name}-hit", IsOwn ? null : Place);
        }
    }

    private void OnStunEnded(int id)
    {
        Stop(ref stun);
        Stop(ref hit);
        if (NameOf(id) == "bubble")
        {
            Play("gadget.bubble-burst");
        }
    }

    private string? NameOf(int stunId) => HalcyonSession.SimulationWorld.Find<StunnedStatesTableSystem>()?.FindStunnedStateById(stunId)?.Name;

    private void ListenToGround(in VehicleMechanicsStatus before)
    {
        var fall = MathF.Min(velocity.Y, 0) * -1;
        if (status.IsOnGround && !before.IsOnGround && fall > 3)
        {
            Play(Grade(fall, 5.5f, 7.5f, "driving.land-soft", "driving.land", "driving.land-hard"));
        }

        if (status.ActionState != before.ActionState && status.ActionState is VehicleMechanicsActionStates.Jump
            or VehicleMechanicsActionStates.Turn180Jump or VehicleMechanicsActionStates.Turn90LeftJump or VehicleMechanicsActionStates.Turn90RightJump)
        {
            Play("driving.jump");
        }

        if ((status.PhysicsModifiers & ~before.PhysicsModifiers & 1) != 0)
        {
            Play("driving.boost");
        }
    }

    /// <summary>Coins are the driver's own business: others have enough of theirs.</summary>
    private void ListenToCoins()
    {
        var count = GetComponentData<CollectorComponent>().collectablesCount;
        if (count != coins && match is not null && IsOwn)
        {
            match.Excite();
            if (count > coins)
            {
                sounds.Play("coin.pick", variant: match.NextNote("coin.pick"));
            }
            else if (GetComponentData<StunnableComponent>().IsStunned || GetComponentData<HealthComponent>().Health <= 0)
            {
                sounds.Play("coin.lost");
            }
            else
            {
                coinsOnTheirWay += coins - count;
            }
        }

        coins = count;
    }

    /// <summary>They arrive one by one.</summary>
    private void OnScored()
    {
        if (coinsOnTheirWay > 0 && match is not null && IsOwn)
        {
            sounds.Play("coin.delivered", variant: match.NextNote("coin.delivered"));
            if (--coinsOnTheirWay == 0 && coins == 0)
            {
                sounds.Play("coin.all-delivered");
            }
        }
    }

    /// <summary>What the wheels go through; the loop ends once they are out of it.</summary>
    private void Slide(Mixer mixer, ref int loop, string name, int modifier, float speed)
    {
        if (!status.IsOnGround || (status.PhysicsModifiers & (1u << modifier)) == 0)
        {
            Stop(ref loop);
            return;
        }

        loop = mixer.IsAlive(loop) ? loop : sounds.Play(name, volume: 0.01f);
        mixer.Set(loop, Math.Clamp(speed * 1.5f, 0, 1), 0.85f + (0.25f * speed));
    }

    private void ExciteOwner()
    {
        if (IsOwn)
        {
            match!.Excite();
        }
    }

    private void Play(string name) => PlayAt(name, IsOwn ? null : Place);

    private void PlayOwn(string name)
    {
        if (IsOwn)
        {
            PlayAt(name, null);
        }
    }

    private void PlayAt(string name, Vector3? place)
    {
        var tick = HalcyonSession.GetTimeComponent().simulationTick;
        if (!latest.TryGetValue(name, out var before) || tick - before >= TicksOfOneSound)
        {
            latest[name] = tick;
            sounds.Play(name, place);
        }
    }

    private void Stop(ref int id)
    {
        if (id != 0)
        {
            sounds.Mixer?.Stop(id);
            id = 0;
        }
    }

    private void StopAll()
    {
        Stop(ref engine);
        Stop(ref flight);
        Stop(ref stun);
        Stop(ref hit);
        Stop(ref roll);
        Stop(ref skid);
        Stop(ref mud);
        Stop(ref ice);
    }
}
