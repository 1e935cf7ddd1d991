using System.Diagnostics;
using Orvane.Injection;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Devices;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.App;

/// <summary>The program as it is delivered, without a window.</summary>
public abstract class ProgramFixture : IDisposable
{
    private readonly ErrorLog errors = new();

    protected ProgramFixture()
    {
        ModelFile.Register(Runtime.Content);
        Runtime.Devices.Display.Resize(1280, 720);
    }

    protected Runtime Runtime { get; } = new();

    protected static BasicGameStateNotifier GameState =>
        ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>();

    public void Dispose()
    {
        Runtime.Dispose();
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Start(params string[] arguments) => ProgramStart.Begin(Runtime, arguments);

    /// <summary>Presses Escape; false if nothing on the screen leads back.</summary>
    protected bool GoBack()
    {
        Runtime.Devices.Keyboard.Press(Key.Escape);
        Runtime.RunFrame(1 / 60f);
        Runtime.Devices.Keyboard.Release(Key.Escape);
        return !Runtime.Canvases.FindsNoWayBack;
    }

    protected void EndMatch()
    {
        Runtime.RunFrame(1 / 60f);
        var match = Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!;
        match.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
    }

    protected void WaitFor(GameStates state) => WaitUntil(() => GameState.CurrentState == state);

    /// <param name="isDone">What to wait for.</param>
    /// <param name="delta">Seconds a frame; none while only other threads should get on.</param>
    protected void WaitUntil(Func<bool> isDone, float delta = 1 / 60f)
    {
        Runtime.RunFrame(delta);
        var started = Stopwatch.GetTimestamp();
        for (var frame = 0; !isDone(); frame++)
        {
            // Content comes in its own time, however fast frames go.
            Assert.True(frame < 600 || Stopwatch.GetElapsedTime(started).TotalMinutes < 5, $"The program stays in {GameState.CurrentState}.");
            Runtime.RunFrame(delta);
        }

        Runtime.RunFrame(delta);
    }

    protected void Run(float seconds)
    {
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }
    }

    /// <summary>The errors so far. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => errors.Take();
}
