using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Watches a match and writes down how it went, for the screen that follows.</summary>
internal sealed class MatchNotesState(MatchNotes notes, VehicleManager vehicles) : IHcSessionState
{
    /// <summary>A zone counts what a vehicle brings within so many steps.</summary>
    private const uint StepsToCount = 4;

    /// <summary>By their own numbers: who loses his line and comes back goes on where he was.</summary>
    private readonly Dictionary<long, Seen> players = [];

    private readonly int[] scores = new int[3];
    private IHcSession session = null!;
    private Query playerQuery = null!;
    private Query zoneQuery = null!;
    private bool isComplete = true;

    /// <summary>The player in front of the screen.</summary>
    public IHcPlayer? LocalPlayer { get; set; }

    private sealed class Seen
    {
        public TeamComponent.Team Team { get; set; }

        public VehicleId Vehicle { get; set; }

        public bool WasAlive { get; set; }

        public int Carried { get; set; }

        public (int Coins, uint Step) Brought { get; set; }

        public int Wrecks { get; set; }

        public int Coins { get; set; }

        /// <summary>The latest one in which he was there.</summary>
        public uint Step { get; set; }
    }

    public void InitState(IHcSession halcyonSession)
    {
        session = halcyonSession;
        notes.Clear();
        playerQuery = session.EntityManager.Query<ClankersPlayerEntity, TeamComponent, HcOwnedByPlayer>();
        zoneQuery = session.EntityManager.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent>();
        session.AddPostFixedStepCallback(Watch);
    }

    public void DestroyState(IHcSession halcyonSession) => session.RemovePostFixedStepCallback(Watch);

    private void Watch(float fixedDeltaTime, uint simulationTick)
    {
        if (session.GetSessionState<GamemodeSimulationState>() is not { CurrentGamemodeState: not GamemodeState.None } mode
            || session.GetSessionState<SimulationSessionState>() is not { } rules)
        {
            return;
        }

        if (players.Count == 0)
        {
            // Who joins late knows only a part of what each did.
            isComplete = mode.CurrentGamemodeState < GamemodeState.Playing;
        }

        foreach (var player in playerQuery)
        {
            WatchPlayer(rules, player.Read<HcOwnedByPlayer>().playerId, player.Read<TeamComponent>().Value, simulationTick);
        }

        CountCoins(simulationTick);
        if (mode.IsOver && notes.Result == GamemodeResult.None
            && mode.CurrentGamemodeResult != GamemodeResult.None)
        {
            Write(mode.CurrentGamemodeResult, simulationTick);
        }
    }

    private void WatchPlayer(SimulationSessionState rules, int id, TeamComponent.Team team, uint step)
    {
        var uniqueId = rules.GetUniqueIdFromPlayerId(id);
        if (uniqueId == 0)
        {
            return;
        }

        if (!players.TryGetValue(uniqueId, out var seen))
        {
            players[uniqueId] = seen = new Seen();
        }

        (seen.Team, seen.Step) = (team, step);
        var vehicle = rules.GetVehicleEntityForPlayerId(id);
        var entities = session.EntityManager;
        if (!entities.TryRead<HealthComponent>(vehicle, out var health))
        {
            return;
        }

        if (entities.TryRead<VehicleTypeIdentifier>(vehicle, out var type))
        {
            seen.Vehicle = vehicles.GetVehicleOfType(type.Value)?.VehicleId ?? VehicleId.None;
        }

        var isAlive = health.Health > 0;
        if (seen.WasAlive && !isAlive && health.DamageSourcePlayerUniqueId is var by && by != uniqueId && players.TryGetValue(by, out var other))
        {
            other.Wrecks++;
        }

        seen.WasAlive = isAlive;
        var carried = entities.TryRead<CollectorComponent>(vehicle, out var collector) ? collector.collectablesCount : 0;
        if (carried < seen.Carried)
        {
            seen.Brought = (seen.Carried - carried, step);
        }

        seen.Carried = carried;
    }

    /// <summary>Coins that a vehicle no longer has, while its team's zone has more, are those that it brought.</summary>
    private void CountCoins(uint step)
    {
        foreach (var zone in zoneQuery)
        {
            var (team, score) = (zone.Read<TeamComponent>().Value, zone.Read<ScoreComponent>().Value);
            var more = score - scores[(int)team];
            scores[(int)team] = score;
            foreach (var seen in players.Values)
            {
                if (more > 0 && seen.Team == team && seen.Brought.Coins > 0 && step - seen.Brought.Step <= StepsToCount)
                {
                    var own = Math.Min(more, seen.Brought.Coins);
                    (seen.Coins, more, seen.Brought) = (seen.Coins + own, more - own, default);
                }
            }
        }
    }

    /// <summary>Bots that made room for others are on no list. What they brought stays in their team's sum.</summary>
    private void Write(GamemodeResult result, uint step)
    {
        var names = session.GetSessionState<PlayerNameProviderState>();
        var self = LocalPlayer is null ? 0 : session.GetSessionState<SimulationSessionState>()!.GetUniqueIdFromPlayerId(session.GetPlayerId(LocalPlayer));
        var ownTeam = players.GetValueOrDefault(self)?.Team ?? TeamComponent.Team.None;
        notes.Result = GamemodeComponent.GetLocalResultForPlayerTeam(result, ownTeam);
        if (ownTeam == TeamComponent.Team.None)
        {
            return;
        }

        notes.Teams =
        [
            .. players.Where(player => player.Value.Step == step)
                .GroupBy(player => player.Value.Team).Where(team => team.Key != TeamComponent.Team.None)
                .OrderByDescending(team => scores[(int)team.Key]).ThenByDescending(team => team.Key == ownTeam)
                .Select(team => new TeamNotes(
                    team.Key == ownTeam,
                    scores[(int)team.Key],
                    [.. team.OrderByDescending(player => player.Value.Coins).ThenByDescending(player => player.Value.Wrecks)
                        .Select(player => new PlayerNotes(
                            names?.GetPlayerNameFromUniqueId(player.Key) ?? "",
                            player.Value.Vehicle,
                            isComplete ? player.Value.Wrecks : null,
                            isComplete ? player.Value.Coins : null,
                            player.Key == self))])),
        ];
    }
}
