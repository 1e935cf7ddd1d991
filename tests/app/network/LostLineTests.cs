using System.Net;
using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Tests.Transport;
using Zell.Clankers.Tracking;
using Zell.Clankers.Ui;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Tests.App;

/// <summary>Nothing gets through for a while, and neither end knows whether the other is still there.</summary>
public sealed class LostLineTests : ContentFixture
{
    private static readonly Hash128 PatsToken = new(1, 2, 3, 4);

    private readonly MatchSetup serverSetup;
    private Relay? relay;

    public LostLineTests() => serverSetup = new MatchSetup().Choose("playground");

    public override void Dispose()
    {
        relay?.Dispose();
        base.Dispose();
    }

    [Fact]
    public void APlayerComesBackToHisMatchOrReadsThatItIsGone()
    {
        ModelFile.Register(Runtime.Content);
        using var server = StartServer(ConnectionMode.Server);
        ProgramStart.Begin(Runtime, ["-connect", $"{relay!.EndPoint}"]);
        RunUntil(IsPlaying, seconds: 15);
        var first = Runtime.Scenes.FindFirst<LevelState>();

        Cut();
        Run(seconds: 14);
        Assert.Same(first, Runtime.Scenes.FindFirst<LevelState>());
        Assert.True(Runtime.Scenes.FindFirst<UIConnectionLost>()!.notice.IsActive);
        Assert.Equal(0, server.ServerSessionState!.Server!.ConnectedClientCount);

        Mend();
        RunUntil(() => server.ServerSessionState.Server.ConnectedClientCount == 1, seconds: 15);
        RunUntil(IsPlaying, seconds: 15);
        Assert.False(Runtime.Scenes.FindFirst<UIConnectionLost>()!.notice.IsActive);

        // The server knows him by the number that it gave to its first guest.
        Assert.NotEqual(0, server.ServerSession!.GetSessionState<SimulationSessionState>()!.GetPlayerIdFromUniqueId(1));

        Cut();
        Run(seconds: 38);
        Assert.True(IsPlaying());
        RunUntil(() => Runtime.Scenes.FindFirst<UITransitionView>()!.messageText!.Text == LevelHalcyonRunner.ServerIsGone, seconds: 5);
    }

    /// <summary>In the first match the line breaks as soon as he is let in, in the next one before that.</summary>
    [Fact]
    public void WhoIsOnlyJoiningAMatchHasAsLongToComeBack()
    {
        ModelFile.Register(Runtime.Content);
        using var server = StartServer(ConnectionMode.Server);
        ProgramStart.Begin(Runtime, ["-connect", $"{relay!.EndPoint}"]);
        RunUntil(() => IsJoining() && FindRunner().LocalPlayer is not null, seconds: 15);
        ComeBackLate(isLetIn: true);

        var first = FindRunner();
        server.ServerSession!.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
        RunUntil(() => IsJoining() && FindRunner() != first, seconds: 15);
        server.ServerSession.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Playing;
        ComeBackLate(isLetIn: false);

        void ComeBackLate(bool isLetIn)
        {
            Cut();
            Run(seconds: 14);

            // Perhaps the server is gone for good, and he needn't wait.
            Assert.Equal(!isLetIn, Runtime.Scenes.FindFirst<UITransitionView>()!.messageText!.Text == LevelHalcyonRunner.NoAnswer);
            Run(seconds: 14);
            Mend();
            RunUntil(IsPlaying, seconds: 20);
        }
    }

    /// <summary>
    /// It ends when nobody is there to play it, but not before somebody could come back who didn't want to leave. Until then its result is
    /// his, too.
    /// </summary>
    [Theory]
    [InlineData(false, 4, 8)]
    [InlineData(true, 38, 48)]
    public void AHostedMatchWaitsForWhoHasLostHisLineButNotForWhoLeaves(bool isLost, int least, int most)
    {
        var network = serverSetup.Network;
        network.AuthenticatedMatchId = 7;
        network.DedicatedServerConfiguration = new()
        {
            ServerConfig = new() { PlayerAuthentications = [new AuthenticatedPlayerData { Name = "Pat", Token = PatsToken }] },
        };
        using var server = StartServer(ConnectionMode.MultiplayServer);
        using var process = new ServerProcess();
        var match = new HostedMatch(server, network, process, new SlackService(), null!, null!);
        match.Begin();
        Runtime.Routines.Start(match.WaitForEnd());

        var setup = new MatchSetup().Choose("playground", "racer");
        (setup.Network.DesiredConnectionMode, setup.Network.DesiredClientEndPoint) = (ConnectionMode.MultiplayClient, relay!.EndPoint);
        setup.Network.ClientAuthenticationToken = PatsToken;
        using var client = setup.CreateRunner();
        client.Initialize();
        RunUntil(() => client.LocalPlayer is not null, seconds: 10);
        Run(seconds: 6);
        if (isLost)
        {
            Cut();
        }
        else
        {
            client.Dispose();
        }

        Run(least);
        Assert.Null(Runtime.ExitCode);
        Assert.Null(client.WhyServerIsLost);
        server.ServerSession!.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeResult = GamemodeResult.Draw;
        var report = new List<string>();
        EngineLog.WrittenOnThisThread += Note;
        match.OnServerGamemodeStateChanged(GamemodeState.Outro);
        EngineLog.WrittenOnThisThread -= Note;
        Assert.Contains(report, line => line.Contains(isLost ? "Finished Match" : "Joined but left early", StringComparison.Ordinal));
        RunUntil(() => Runtime.ExitCode == 0, most - least);

        void Note(LogEntry entry) => report.Add(entry.Message);
    }

    private static bool IsPlaying() => State == BasicGameStateNotifier.GameStates.InGame;

    private static bool IsJoining() => State == BasicGameStateNotifier.GameStates.Loading;

    private static BasicGameStateNotifier.GameStates State =>
        ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>().CurrentState;

    private static LevelHalcyonRunner FindRunner() => ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Resolve<LevelHalcyonRunner>();

    private LevelHalcyonRunner StartServer(ConnectionMode mode)
    {
        serverSetup.Network.DesiredConnectionMode = mode;
        serverSetup.Network.DesiredServerEndPoint = new IPEndPoint(IPAddress.Loopback, 0);
        var server = serverSetup.CreateRunner();
        server.Initialize();
        RunUntil(() => server.ServerSession!.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is not null, seconds: 5);
        relay = new Relay(serverSetup.Network.DesiredServerEndPoint, IPAddress.Loopback);
        return server;
    }

    private void Cut() => relay!.Fate = () => [];

    private void Mend() => relay!.Fate = () => [0];

    private void Run(int seconds)
    {
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            Runtime.RunFrame(1 / 60f);
            relay?.Pass();
        }
    }

    private void RunUntil(Func<bool> isDone, int seconds)
    {
        for (var frame = 0; frame < seconds * 60 && !isDone(); frame++)
        {
            Runtime.RunFrame(1 / 60f);
            relay?.Pass();
        }

        Assert.True(isDone());
    }
}
