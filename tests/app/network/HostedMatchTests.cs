using System.Net;
using Orvane.Core;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Tracking;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.App;

public sealed class HostedMatchTests : ContentFixture, IClankersMatchSecureApiWrapper, IClankersTrackingSecureApiWrapper
{
    /// <summary>What the backend hears.</summary>
    private readonly List<string> calls = [];

    private readonly ServerProcess process = new();

    public override void Dispose()
    {
        process.Dispose();
        base.Dispose();
    }

    /// <summary>Players come as soon as they hear that a server is ready.</summary>
    [Fact]
    public void AServerThatListensIsReadyOnlyOnceItsLevelIsLoaded()
    {
        var setup = new MatchSetup().Choose("playground");
        using var server = Serve(setup, MultiplayerContext.ConnectionMode.Server, out var match);
        for (var frame = 0; frame < 600 && server.ServerSession!.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is null; frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }

        Runtime.RunFrame(1 / 60f);
        Assert.False(process.IsReady);
        match.WaitForRequestToEnd().MoveNext();
        Assert.True(process.IsReady);
    }

    /// <summary>And who is told to end his server throws nobody out.</summary>
    [Fact]
    public void WhoCallsAFullServerWaitsForASeat()
    {
        var setup = new MatchSetup().Choose("playground");
        setup.Network.DedicatedServerConfiguration = new() { ServerConfig = new() { MaxAllowedPlayers = 1 } };
        using var server = Serve(setup, MultiplayerContext.ConnectionMode.MultiplayServer, out var match);
        var end = match.WaitForRequestToEnd();
        RunUntil(() => end.MoveNext() && process.IsReady);

        using var pat = Join(setup.Network.DesiredServerEndPoint);
        RunUntil(() => pat.LocalPlayer is not null);
        using var kim = Join(setup.Network.DesiredServerEndPoint);
        var frames = 0;
        RunUntil(() => ++frames > 150);
        Assert.Null(kim.WhyServerIsLost);
        pat.Dispose();
        RunUntil(() => kim.LocalPlayer is not null);

        process.Stop(isFromTerminal: false);
        Assert.True(end.MoveNext());
        kim.Dispose();
        RunUntil(() => !end.MoveNext());
        Assert.Equal(0, Runtime.ExitCode);
    }

    /// <summary>It knows the match before it sends anybody there. Bots fill it up.</summary>
    [Fact]
    public void TheBackendHearsWhoCameAndWhoHasWon()
    {
        JsonRpcApiFactory.Init("http://127.0.0.1:1", null);
        var setup = new MatchSetup().Choose("coin-haul");
        var network = setup.Network;
        string[] tokens = ["a3bb189e-8bf9-3888-9912-ace4e6543002", "b3bb189e-8bf9-3888-9912-ace4e6543002"];
        var file = ServerFile.Parse(
            $$"""{ "players": [{ "name": "Pat", "token": "{{tokens[0]}}", "coreUserId": 50 }, { "name": "Kim", "token": "{{tokens[1]}}", "coreUserId": 60 }] }""", "");
        network.DedicatedServerConfiguration = DedicatedServerConfiguration.Of(file, setup.Vehicles);
        network.AuthenticatedMatchId = 7;
        using var server = Serve(setup, MultiplayerContext.ConnectionMode.MultiplayServer, out var match);
        match.WaitForEnd().MoveNext();
        RunUntil(() => process.IsReady);

        // Otherwise each player's own number would be that of his seat.
        server.ServerSessionState!.GetNextUniqueId();
        using var pat = Join(network.DesiredServerEndPoint, tokens[0]);
        RunUntil(() => pat.LocalPlayer is not null);
        using var kim = Join(network.DesiredServerEndPoint, tokens[1]);
        RunUntil(() => kim.LocalPlayer is not null && server.ServerSession!.EntityManager.Query<VehicleEntity>().Count == 6);
        match.OnServerGamemodeStateChanged(GamemodeState.Playing);
        server.ServerSession!.GetSessionState<GamemodeSimulationState>()!.GamemodeStateChanged += match.OnServerGamemodeStateChanged;
        server.ServerSession.EntityManager.Singleton<GamemodeComponent>() = new() { state = GamemodeState.Outro, timer = 9, result = GamemodeResult.TeamAWin };

        // They know only from the server what is played.
        RunUntil(() => kim.ClientSession!.GetSessionState<GamemodeSimulationState>() is VorazAreVudeSimulationState { CurrentGamemodeResult: GamemodeResult.TeamAWin });
        RunUntil(() => calls.Count == 6);

        // Whoever interrupts the backend in its terminal interrupts this server, too.
        process.PlaysOneMatch = true;
        process.Stop(isFromTerminal: true);
        Assert.False(process.MustEnd);
        Assert.Equal(["match of 50, 60", "50 is here", "60 is here", "50 plays for A", "60 plays for B", "50 A won, 60 B lost"], calls);
    }

    public IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto request)
    {
        Assert.False(process.IsReady);
        calls.Add($"match of {string.Join(", ", request.P.Select(player => player.Id))}");
        var answer = new Promise<ClankersInitMatchResponseDto>();
        answer.Resolve(new());
        return answer;
    }

    public IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto request) => Note(string.Join(
        ", ", request.P.Select(player => $"{player.Id} {player.Team} {(player.IsW ? "won" : "")}{(player.IsL ? "lost" : "")}{(player.IsD ? "drew" : "")}")));

    public IPromise<VoidResult> DgsStart(long coreUserId, long funnelId, long matchId) => Note($"{coreUserId} is here");

    public IPromise<VoidResult> DgsGameStart(long coreUserId, long funnelId, long matchId, string teamId) => Note($"{coreUserId} plays for {teamId}");

    private Promise<VoidResult> Note(string call)
    {
        calls.Add(call);
        var answer = new Promise<VoidResult>();
        answer.Resolve(VoidResult.Empty);
        return answer;
    }

    private LevelHalcyonRunner Serve(MatchSetup setup, MultiplayerContext.ConnectionMode mode, out HostedMatch match)
    {
        (setup.Network.DesiredConnectionMode, setup.Network.DesiredServerEndPoint) = (mode, new IPEndPoint(IPAddress.Loopback, 0));
        var server = setup.CreateRunner();
        server.Initialize();
        match = new HostedMatch(server, setup.Network, process, new SlackService(), this, this);
        match.Begin();
        return server;
    }

    private static LevelHalcyonRunner Join(IPEndPoint server, string token = "")
    {
        var setup = new MatchSetup().Choose("playground", "racer");
        (setup.Network.DesiredConnectionMode, setup.Network.DesiredClientEndPoint) = (MultiplayerContext.ConnectionMode.MultiplayClient, server);
        setup.Network.ClientAuthenticationToken = Hash128Utility.GuidToHash128(token);
        var player = setup.CreateRunner();
        player.Initialize();
        return player;
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 900 && !isDone(); frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }

        Assert.True(isDone(), string.Join('\n', calls));
    }
}
