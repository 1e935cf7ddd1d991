using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;
using Microsoft.Extensions.Logging;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Backend.Matches;
using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Reports;
using Zell.Clankers.Backend.Storage;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tests.App;
using Zell.Clankers.Tests.Backends;
using Zell.Clankers.Ui;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Engine.Storage;
using Zell.Vantor;
using static Zell.Clankers.Start.BasicGameStateNotifier;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Zell.Clankers.Tests.Services;

/// <summary>The game and its backend together.</summary>
public sealed class WholeWayTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly ConcurrentQueue<string> log = new();

    public WholeWayTests() => EngineLog.Written += Note;

    public void Dispose()
    {
        EngineLog.Written -= Note;
        runtime.Dispose();
    }

    [Fact]
    public void FromLoginToResultNoKeyIsWrittenWhereOthersRead()
    {
        using var backend = new RunningBackend(
            "--Servers:Command", ShortServer.Command, "--Servers:Port", "0", "--Matchmaker:WaitSeconds", "0", "--Logging:LogLevel:Default", "Trace");
        using var listener = new LogListener(log);
        backend.Get<ILoggerFactory>().AddProvider(listener);
        using var data = DataFolder.Temporary();
        runtime.DataFolder = new DataFolder(data.Path);
        ModelFile.Register(runtime.Content);
        ProgramStart.Begin(runtime, "-backend", backend.Address.Authority);
        RunUntil(() => IsBound(ContextId.Main) && Find<InventoryManager>().IsReady());
        Assert.Equal(100, Find<InventoryManager>().GetCoins());

        // What an assertion threw in there, the engine would catch, and the search go on for ever.
        string? found = null;
        Find<MatchSearch>().Start(
            new SceneObject("Search").Add<MatchmakingManager>(),
            MatchmakingMode.RooftopJoinSixPlayerVorazAreVudeGame, 0, _ => found = "a match", reason => found = reason);
        RunUntil(() => found is not null);
        Assert.Equal("a match", found);
        Assert.True(WaitForResult(match: 1).IsW);
        Find<InventoryManager>().UpdateInventory();
        RunUntil(() => Find<InventoryManager>().GetCoins() == 130);

        var token = $"{Find<MultiplayerContext>().ClientAuthenticationToken}";
        string[] secrets =
        [
            Find<ISessionKeyProvider>().Get(),
            data.ReadText("nonSynced/identity.json")!.Split('"')[3],
            token,
            token.Replace("-", "", StringComparison.Ordinal),
            backend.Get<SigningKeys>().Of(1),
        ];
        Assert.All(secrets, secret => Assert.True(secret.Length >= 32, secret));
        var breadcrumbs = Bootstrapper.Instance!.GetInitializer<CrashReporterInitializer>()!.CrashReporter!.Breadcrumbs;
        Assert.NotEmpty(breadcrumbs);
        runtime.Dispose();

        // What either side keeps may be read by others, too; but for the file that is the machine's own.
        var kept = new[] { backend.Folder, data.Path }
            .SelectMany(folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => Path.GetFileName(file) is not ("identity.json" or "in-use"))
            .Select(file => $"{file}: {Read(file)}");
        Assert.Contains(log, line => line.Contains("Matchmaking Succeeded", StringComparison.Ordinal));
        Assert.Contains(log, line => line.Contains("match 1", StringComparison.OrdinalIgnoreCase));
        Assert.All(
            log.Concat(breadcrumbs).Concat(kept),
            text => Assert.DoesNotContain(secrets, secret => text.Contains(secret, StringComparison.OrdinalIgnoreCase)));
    }

    /// <summary>From the lobby to the server that the backend starts, and to what the match has brought.</summary>
    [Fact]
    public void AHostedMatchIsPlayedWithWhatTheAccountHasAndPaysIt()
    {
        using var backend = new RunningBackend(
            "--Servers:Command", OtherProcess.CommandLine(Serve), "--Servers:Port", "0", "--Matchmaker:WaitSeconds", "0");
        ModelFile.Register(runtime.Content);
        runtime.Devices.Display.Resize(1280, 720);
        runtime.Preferences.SetNumber(MatchmakingPassword.MatchmakingPasswordPlayerPrefKey, 3);
        ProgramStart.Begin(runtime, "-backend", backend.Address.Authority);
        RunUntil(() => runtime.Scenes.FindFirst<IdCardView>() is { OkEvent: not null });
        runtime.Scenes.FindFirst<IdCardView>()!.OkEvent!();
        RunUntil(() => runtime.Scenes.FindFirst<LobbyView>() is { OnPlayEvent: not null });
        runtime.Scenes.FindFirst<LobbyView>()!.OnPlayEvent!();
        var (accounts, player, network) = (backend.Get<AccountTable>(), Find<IdentityManager>().GetCoreUserId(), Find<MultiplayerContext>());
        var name = accounts.Change(player, account => account.Vehicles[1001].Level = 3).Name;
        MatchTicket? ticket = null;
        RunUntil(() => (ticket = backend.Get<Matchmaker>().Ask(network.ClientMatchmakingTicketId ?? "", player)) is not null);
        Assert.Equal(3, ticket!.Kind.Password);

        RunUntil(() => GameState == GameStates.InGame, pause: 15);
        var match = FindInMatch<LevelHalcyonRunner>();
        var (session, id) = (match.ClientSession!, match.ClientSession!.GetPlayerId(match.LocalPlayer!));
        var vehicle = session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(id);
        Assert.Equal(Find<VehicleManager>().GetVehicleIndex("Buggy", 2), session.EntityManager.Read<VehicleTypeIdentifier>(vehicle).Value);
        Assert.Equal(name, match.ClientSessionState!.GetPlayerName(id));

        // The result comes late, and is waited for.
        backend.Get<GameDatabase>().Change(open => open.Run("CREATE TRIGGER late BEFORE UPDATE OF results ON matches BEGIN SELECT RAISE(ABORT, 'late'); END")).Wait();
        RunUntil(() => runtime.Scenes.FindFirst<ResultsScreenState>() is not null, pause: 15);
        backend.Get<GameDatabase>().Change(open => open.Run("DROP TRIGGER late")).Wait();
        RunUntil(() => GameState == GameStates.MatchResults, pause: 15);
        Assert.Equal("DRAW", runtime.Scenes.FindFirst<ResultsScreenView>()!.winText.Text);
        Assert.Equal(120, accounts.Read(player).Coins);
    }

    [Fact]
    public void TheBackendLearnsHowTheGameOfBeforeEnded()
    {
        using var backend = new RunningBackend();
        runtime.DataFolder.Write("crashReporter/reports/CrashReport-202601011200.json.diary", "1.0.0\n4711\n\"one\"\n");
        ModelFile.Register(runtime.Content);
        ProgramStart.Begin(runtime, "-backend", backend.Address.Authority);
        RunUntil(() => backend.Get<ReportDatabase>().Read(open => open.Value<long>("SELECT count(*) FROM crashes")) == 1);
    }

    [Fact]
    public void ABackendThatComesBackFindsThePlayerWhereHeWas()
    {
        using var backend = new RunningBackend();
        using var player = new PlayerServices(runtime, serverUrl: backend.Address.ToString());
        var isNamed = false;
        player.Account.OnPlayerNameSet += () => isNamed = true;
        player.Account.SetPlayerName("Ann");
        player.RunUntil(() => isNamed);

        backend.Restart();
        player.Account.UpdatePlayerAccount();
        player.RunUntil(() => player.Account.GetName() == "Ann");
        using var otherEngine = new Runtime();
        using var other = new PlayerServices(otherEngine, serverUrl: backend.Address.ToString());
        Assert.NotEqual(player.Identity.GetCoreUserId(), other.Identity.GetCoreUserId());

        using var nextEngine = new Runtime { DataFolder = new DataFolder(runtime.DataFolder.Path) };
        using var next = new PlayerServices(nextEngine, serverUrl: backend.Address.ToString().TrimEnd('/'));
        Assert.Equal(player.Identity.GetCoreUserId(), next.Identity.GetCoreUserId());
    }

    /// <summary>The game's own server, with a match that is soon decided.</summary>
    internal static void Serve()
    {
        using var server = new Runtime();
        ProgramStart.Begin(server, OtherProcess.Arguments);
        Timetable.Run(server, () => GameState == GameStates.InGame, () =>
        {
            if (GameState == GameStates.InGame && FindInMatch<LevelHalcyonRunner>().ServerSession is { } match
                && match.GetSessionState<GamemodeSimulationState>() is { CurrentGamemodeState: GamemodeState.Playing })
            {
                match.EntityManager.Singleton<GamemodeComponent>() = new() { state = GamemodeState.Outro, timer = 1, result = GamemodeResult.Draw };
            }

            return server.ExitCode is not null;
        });
    }

    private static GameStates GameState => ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>().CurrentState;

    private static bool IsBound(ContextId context) => ContextRoot.ContainersData.Any(data => Equals(data.Container.Identifier, context));

    private static T Find<T>() => ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<T>();

    private static T FindInMatch<T>() => ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Resolve<T>();

    private ClankersEndMatchResultsDto WaitForResult(long match)
    {
        ClankersEndMatchResultsDto? result = null;
        var isOpen = false;
        RunUntil(() =>
        {
            if (!isOpen)
            {
                isOpen = true;
                Find<ClankersMatchApiWrapper>().GetMatchResults(new() { MId = match }, came => result = came, _ => isOpen = false);
            }

            return result is not null;
        });
        return result!;
    }

    /// <param name="isDone">What to wait for.</param>
    /// <param name="pause">Milliseconds between two frames; with others about as many as a frame has.</param>
    private void RunUntil(Func<bool> isDone, int pause = 1)
    {
        for (var began = Stopwatch.GetTimestamp(); !isDone(); Thread.Sleep(pause))
        {
            Assert.True(Stopwatch.GetElapsedTime(began) < TimeSpan.FromMinutes(5), "It doesn't come to its end.");
            runtime.RunFrame(1 / 60f);
        }
    }

    private static string Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(file, Encoding.Latin1);
        return reader.ReadToEnd();
    }

    private void Note(LogEntry entry) => log.Enqueue($"{entry.Message} {entry.Exception}");

    private sealed class LogListener(ConcurrentQueue<string> log) : ILoggerProvider, ILogger
    {
        public ILogger CreateLogger(string categoryName) => this;

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            log.Enqueue($"{formatter(state, exception)} {exception}");

        public void Dispose()
        {
        }
    }
}
