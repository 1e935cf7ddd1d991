using System.Numerics;
using Orvane.Flow;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.App;

/// <summary>Plays the program from its first scene on, with the content that it is delivered with.</summary>
public sealed class StartUpTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> errors = [];
    private readonly StartUp startUp;

    public StartUpTests()
    {
        EngineLog.WrittenOnThisThread += NoteError;
        ModelFile.Register(runtime.Content);
        runtime.Devices.Display.Resize(1280, 720);
        startUp = new StartUp(runtime);
    }

    private StateMachineLoader Flow => runtime.Scenes.FindFirst<StateMachineLoader>()!;

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= NoteError;
        runtime.Dispose();
    }

    [Fact]
    public void APlayerGetsFromTheMenuToADriveAndBackWithClicksAndKeys()
    {
        WaitFor("Menu");
        Click("Play");
        WaitFor("Drive");
        WaitFor("Music");
        Click("Home");
        Assert.Equal(StateStatus.Active, StatusOf("Drive"));
        Click("Home");
        WaitFor("Result");
        Press(Key.Right);
        Press(Key.Right);
        Press(Key.Return);
        WaitFor("Drive");
        EndMatch();
        WaitFor("Result");
        Assert.True(runtime.Canvases.GoBack());
        WaitFor("/main/Menu");
        Assert.Equal(StateStatus.Active, StatusOf("Music"));

        Assert.False(startUp.HasEnded);
        Click("Quit");
        Assert.True(startUp.HasEnded);
        runtime.Dispose();
        Assert.Empty(errors);
    }

    private void EndMatch()
    {
        runtime.RunFrame(1 / 60f);
        var match = runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!;
        match.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
    }

    private void WaitFor(string state)
    {
        for (var frame = 0; Flow?.RootState is null || StatusOf(state) != StateStatus.Active; frame++)
        {
            Assert.True(frame < 60, $"The program never gets to '{state}'. {string.Join(' ', errors)}");
            runtime.RunFrame(1 / 60f);
        }

        runtime.RunFrame(1 / 60f);
    }

    private StateStatus StatusOf(string state) => new StateMachineHierarchy(Flow.RootState!).FindState(state)!.State.CurrentStatus;

    private void Click(string button)
    {
        var rect = runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<Button>())
            .Single(found => found.Owner.Name == button).Rect;
        var middle = Vector3.Transform(new Vector3((new Vector2(0.5f) - rect.Pivot) * rect.Size, 0), rect.LocalToWorld);
        runtime.Devices.Mouse.MoveTo(new Vector2(middle.X, middle.Y));
        runtime.Devices.Mouse.Press(MouseButton.Left);
        runtime.RunFrame(1 / 60f);
        runtime.Devices.Mouse.Release(MouseButton.Left);
        runtime.RunFrame(1 / 60f);
        runtime.RunFrame(1 / 60f);
    }

    private void Press(Key key)
    {
        runtime.Devices.Keyboard.Press(key);
        runtime.RunFrame(1 / 60f);
        runtime.Devices.Keyboard.Release(key);
        runtime.RunFrame(1 / 60f);
    }

    private void NoteError(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry.Message);
        }
    }
}
