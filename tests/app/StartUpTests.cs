using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.App;

/// <summary>Plays the program from its first scene on, with the content that it is delivered with.</summary>
public sealed class StartUpTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly List<string> errors = [];

    public StartUpTests()
    {
        EngineLog.WrittenOnThisThread += NoteError;
        ModelFile.Register(runtime.Content);
        runtime.Devices.Display.Resize(1280, 720);
    }

    private static BasicGameStateNotifier GameState =>
        ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>();

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= NoteError;
        runtime.Dispose();
    }

    [Fact]
    public void APlayerGetsFromTheLobbyToAMatchAndBack()
    {
        Start();
        WaitFor(GameStates.Lobby);
        Click("Play");
        WaitFor(GameStates.InGame);
        Assert.Equal(6, runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players.Count);

        // The first press only asks.
        Assert.True(runtime.Canvases.GoBack());
        Assert.True(runtime.Canvases.GoBack());
        runtime.Canvases.GoBack();
        WaitFor(GameStates.MatchResults);
        Click("Again");
        WaitFor(GameStates.InGame);
        EndMatch();
        WaitFor(GameStates.MatchResults);
        Assert.True(runtime.Canvases.GoBack());
        WaitFor(GameStates.Lobby);

        Assert.Null(runtime.ExitCode);
        Click("Quit");
        runtime.RunFrame(1 / 60f);
        Assert.Equal(0, runtime.ExitCode);
        runtime.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void WhoLeavesWhileAMatchLoadsGetsOut()
    {
        Start();
        WaitFor(GameStates.Lobby);
        Click("Play");
        WaitUntil(() => runtime.Scenes.FindFirst<LevelState>() is { BeganAt: not null });
        Assert.True(runtime.Canvases.GoBack());
        WaitFor(GameStates.MatchResults);
        Assert.Empty(errors);
    }

    [Fact]
    public void PastTheMenusOneMatchFollowsTheOtherAndTheWayOutEndsTheProgram()
    {
        Start("-level", "coin-haul", "-drivers", "2", "-vehicle", "scout");
        WaitFor(GameStates.InGame);
        var first = runtime.Scenes.FindFirst<LevelState>();
        Assert.Equal(3, runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players.Count);
        EndMatch();
        WaitUntil(() => runtime.Scenes.FindFirst<LevelState>() is { BeganAt: not null } next && next != first);
        WaitFor(GameStates.InGame);

        runtime.Canvases.GoBack();
        runtime.Canvases.GoBack();
        WaitUntil(() => runtime.ExitCode is not null);
        Assert.Equal(0, runtime.ExitCode);
        Assert.Empty(errors);
    }

    [Theory]
    [InlineData("-level cellar", "There is no level 'cellar'. There are coin-haul, course, ")]
    [InlineData("-connect localhost:many", "There is no server 'localhost:many'.")]
    public void WhatCantBePlayedIsToldAndEndsTheProgram(string arguments, string message)
    {
        Start(arguments.Split(' '));
        WaitUntil(() => runtime.ExitCode is not null);
        Assert.Equal(1, runtime.ExitCode);
        Assert.StartsWith(message, Assert.Single(errors));
    }

    private void Start(params string[] arguments) => ProgramStart.Begin(runtime, arguments);

    private void EndMatch()
    {
        runtime.RunFrame(1 / 60f);
        var match = runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!;
        match.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
    }

    private void WaitFor(GameStates state) => WaitUntil(() => GameState.CurrentState == state);

    private void WaitUntil(Func<bool> isDone)
    {
        runtime.RunFrame(1 / 60f);
        for (var frame = 0; !isDone(); frame++)
        {
            Assert.True(frame < 600, $"The program stays in {GameState.CurrentState}. {string.Join(' ', errors)}");
            runtime.RunFrame(1 / 60f);
        }

        runtime.RunFrame(1 / 60f);
    }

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

    private void NoteError(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry.Message);
        }
    }
}
