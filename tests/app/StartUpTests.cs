using System.Diagnostics;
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
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
        WaitFor(GameStates.InGame);
        Assert.Equal(6, runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players.Count);

        // The first press only asks.
        Assert.True(runtime.Canvases.GoBack());
        Assert.True(runtime.Canvases.GoBack());
        runtime.Canvases.GoBack();
        Confirm(GameStates.MatchResults);
        WaitFor(GameStates.InGame);
        EndMatch();
        WaitFor(GameStates.MatchResults);
        Run(1);
        Assert.True(runtime.Canvases.GoBack());
        WaitFor(GameStates.Lobby);
        Run(1);

        // The first press only asks here, too.
        runtime.Canvases.GoBack();
        Run(0.2f);
        Assert.Null(runtime.ExitCode);
        runtime.Canvases.GoBack();
        Run(0.2f);
        Assert.Equal(0, runtime.ExitCode);
        runtime.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void WhoLeavesWhileAMatchLoadsGetsOut()
    {
        Start();
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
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
        var started = Stopwatch.GetTimestamp();
        for (var frame = 0; !isDone(); frame++)
        {
            // Content comes in its own time, however fast frames go.
            Assert.True(frame < 600 || Stopwatch.GetElapsedTime(started).TotalSeconds < 20, $"The program stays in {GameState.CurrentState}. {string.Join(' ', errors)}");
            runtime.RunFrame(1 / 60f);
        }

        runtime.RunFrame(1 / 60f);
    }

    /// <summary>Presses the main key of a screen, once it is there.</summary>
    private void Confirm(GameStates screen)
    {
        WaitFor(screen);
        Run(1);
        runtime.Devices.Keyboard.Press(Key.Return);
        runtime.RunFrame(1 / 60f);
        runtime.Devices.Keyboard.Release(Key.Return);
        runtime.RunFrame(1 / 60f);
    }

    private void Run(float seconds)
    {
        for (var frame = 0; frame < seconds * 60; frame++)
        {
            runtime.RunFrame(1 / 60f);
        }
    }

    private void NoteError(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry.Message);
        }
    }
}
