using Orvane.Core;
using Zell.Clankers.Automation;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.Telemetry;

/// <summary>Alone, since a headless client ends at exceptions that any thread logs.</summary>
[Collection(nameof(CrashReporterTests))]
public sealed class HeadlessClientTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly BasicGameStateNotifier state = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void ItWaitsForScreensAndCallsWhatTheyOffer()
    {
        Start("-headlessClient");
        state.ChangeGameState(GameStates.IdCard);
        Run(3);
        var screen = new Screen(state);
        DebugMembers.Current.Add(screen);
        Run(8);
        Assert.Equal(["GoToLobby", "GoToDevsLobby", "RunWithAI True"], screen.Calls);
        Assert.Null(runtime.ExitCode);
    }

    [Fact]
    public void TheWarmUpEndsAtTheFirstScreenEvenIfAMatchWasAskedForToo()
    {
        Start("-headlessClient", "-headlessClientWarmup");
        Run(3);
        Assert.Null(runtime.ExitCode);
        state.ChangeGameState(GameStates.Lobby);
        Run(3);
        Assert.Equal(0, runtime.ExitCode);
    }

    [Fact]
    public void AnExceptionThatNobodyCaughtEndsIt()
    {
        Start("-headlessClient");
        runtime.Post(() => throw new InvalidOperationException("Broken."));
        Run(2);
        Assert.Equal(1, runtime.ExitCode);
    }

    [Fact]
    public void AStateThatThereIsNotIsAMistake()
    {
        using var commands = new GameFlowConsoleCommands(state);
        Assert.Equal(
            "state Foo not valid", Assert.Throws<ArgumentException>(() => DebugMembers.Current.Execute("WaitUntilAnyGameState lobby Foo")).Message);
    }

    private void Start(params string[] words)
    {
        _ = new GameFlowConsoleCommands(state);
        new HeadlessClientManager(new CommandLineArguments(words), StaticLifecycleHub.GetInstance()).StartHeadLessClientAutomationIfNeeded();
    }

    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            runtime.RunFrame(0.1f);
        }
    }

    private sealed class Screen(BasicGameStateNotifier state)
    {
        internal List<string> Calls { get; } = [];

        [CMDCommand]
        public void GoToLobby()
        {
            Calls.Add(nameof(GoToLobby));
            state.ChangeGameState(GameStates.Lobby);
        }

        [CMDCommand]
        public void GoToDevsLobby()
        {
            Calls.Add(nameof(GoToDevsLobby));
            state.ChangeGameState(GameStates.DevsLobby);
        }

        [CMDCommand]
        public void RunWithAI(bool value) => Calls.Add($"{nameof(RunWithAI)} {value}");
    }
}
