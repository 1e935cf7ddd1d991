using System.Net;
using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Tests.App;

/// <summary>Alone and at a server it is the same game: a player sees the bots do all that there is to do.</summary>
public sealed class DeedTests : IDisposable
{
    private const int Bots = 5;

    private readonly ErrorLog errors = new();
    private readonly SteppedRuntime runtime = new();
    private readonly HashSet<(Deed Deed, Entity By)> seen = [];
    private readonly Dictionary<Entity, (VehicleMechanicsStatus Status, uint ToldTick)> statuses = [];
    private IPEndPoint address = new(IPAddress.Loopback, 0);

    private enum Deed
    {
        Shot,
        Jump,
        Turn,
        Drift,
        Stun,
        Wreck,
        Return,
        CoinTaken,
        CoinLost,
        CoinDelivered,
        CoinCounted,
    }

    /// <summary>What a driver decides, each bot must have done; of all else one is enough.</summary>
    private IEnumerable<Deed> Missing => Enum.GetValues<Deed>()
        .Where(deed => seen.Count(one => one.Deed == deed) < (deed <= Deed.Drift ? Bots : 1));

    public void Dispose()
    {
        runtime.Dispose();
        errors.Dispose();
    }

    [Theory]
    [InlineData(ConnectionMode.SinglePlayer)]
    [InlineData(ConnectionMode.Client)]
    public void BotsFightAndHaulCoins(ConnectionMode mode)
    {
        var server = mode == ConnectionMode.Client ? Begin(ConnectionMode.Server).ServerSession : null;
        var player = Begin(mode).ClientSession!;
        if (server is not null)
        {
            // One of the bots drives on for somebody who leaves.
            var leaver = Begin(mode);
            RunUntil(() => leaver.LocalPlayer is not null);
            leaver.Dispose();
        }

        RunUntil(() => IsPlaying(player));
        foreach (var vehicle in (server ?? player).EntityManager.Query<VehicleEntity, HealthComponent>())
        {
            // The next hit wrecks it. Otherwise nobody is lost for two minutes.
            vehicle.Write<HealthComponent>().DamageAccumulated = vehicle.Read<HealthComponent>().MaxHealth - 1;
        }

        for (var frame = 0; frame < 9000 && IsPlaying(player) && Missing.Any(); frame++)
        {
            runtime.RunFrame(1 / 30f);
            Watch(player.EntityManager);
        }

        Assert.Empty(Missing);
    }

    private static bool IsPlaying(IHcSession session) =>
        session.GetSessionState<GamemodeSimulationState>()?.CurrentGamemodeState == GamemodeState.Playing;

    private LevelHalcyonRunner Begin(ConnectionMode mode)
    {
        var setup = new MatchSetup().Choose("coin-haul", drivers: Bots);
        var network = setup.Network;
        (network.DesiredConnectionMode, network.DesiredServerEndPoint, network.DesiredClientEndPoint) = (mode, address, address);
        var runner = setup.CreateRunner();
        runner.Initialize();
        if (mode != ConnectionMode.Client)
        {
            // So each run is the same.
            var rules = (runner.ServerSession ?? runner.ClientSession)!;
            rules.GetSessionState<AISessionState>()!.Seed = 2;
            rules.QueueWorldModifier((_, context) => context.GetSystemNoRefCount<CoinSpawnSystem>()!.Seed(2));
        }

        if (mode == ConnectionMode.Server)
        {
            RunUntil(() => network.DesiredServerEndPoint.Port > 0);
            address = network.DesiredServerEndPoint;
        }

        return runner;
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 900 && !isDone(); frame++)
        {
            runtime.RunFrame(1 / 30f);
        }

        Assert.True(isDone());
    }

    private void Watch(EntityManager world)
    {
        foreach (var vehicle in world.Query<VehicleEntity>())
        {
            var (before, toldTick) = statuses.GetValueOrDefault(vehicle.Entity);
            var status = vehicle.Read<VehicleMechanicsStatus>().AsSeenAfter(before, world, ref toldTick);
            statuses[vehicle.Entity] = (status, toldTick);
            Note(Deed.Shot, vehicle, vehicle.Read<GadgetComponent>().IsInCooldown);
            Note(Deed.Jump, vehicle, status.ActionState == VehicleMechanicsActionStates.Jump);
            Note(Deed.Turn, vehicle, status.ActionState == VehicleMechanicsActionStates.Turn180Jump);
            Note(Deed.Drift, vehicle, status.ActionState == VehicleMechanicsActionStates.Drift);
            Note(Deed.Stun, vehicle, vehicle.Read<StunnableComponent>().IsStunned);
            var isWreck = vehicle.Read<HealthComponent>().Health <= 0;
            Note(Deed.Wreck, vehicle, isWreck);
            Note(Deed.Return, vehicle, !isWreck && seen.Contains((Deed.Wreck, vehicle.Entity)));
        }

        foreach (var coin in world.Query<CoinEntity>())
        {
            var state = coin.Read<CollectableComponent>().state;
            Note(Deed.CoinTaken, coin, state == CollectableState.Collected);
            Note(Deed.CoinLost, coin, state == CollectableState.Dropped);
            Note(Deed.CoinDelivered, coin, state == CollectableState.Deposited);
        }

        foreach (var zone in world.Query<CoinDropZoneEntity>())
        {
            Note(Deed.CoinCounted, zone, zone.Read<ScoreComponent>().Value > 0);
        }
    }

    private void Note(Deed deed, in Row by, bool isDone)
    {
        if (isDone)
        {
            seen.Add((deed, by.Entity));
        }
    }
}
