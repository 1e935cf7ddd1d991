using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Road;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.App;

/// <summary>Plays the program from its first scene on, with the content that it is delivered with.</summary>
public sealed class StartUpTests : ProgramFixture
{
    [Fact]
    public void APlayerGetsFromTheLobbyToAMatchAndBack()
    {
        Start();
        WaitImpatientlyFor(GameStates.IdCard);
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
        WaitFor(GameStates.InGame);
        Assert.Equal(6, Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players.Count);

        // The first press only asks.
        Assert.True(GoBack());
        Assert.True(GoBack());
        GoBack();
        Confirm(GameStates.MatchResults);
        WaitFor(GameStates.InGame);
        EndMatch();
        WaitFor(GameStates.MatchResults);
        Run(1);
        Assert.True(GoBack());
        WaitImpatientlyFor(GameStates.Lobby);

        // On the playground nobody is in the way, and nobody wins.
        ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<ILocalPersistenceManager>().SetGameMode(GamemodeIdentifier.FreeRoam);
        Confirm(GameStates.Lobby);
        WaitFor(GameStates.InGame);
        Assert.Single(Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players);
        GoBack();
        GoBack();
        WaitUntil(() => GameState.CurrentState is GameStates.Lobby or GameStates.MatchResults);
        Assert.Equal(GameStates.Lobby, GameState.CurrentState);
        Run(1);

        // The first press only asks here, too.
        GoBack();
        Run(0.2f);
        Assert.Null(Runtime.ExitCode);
        GoBack();
        Run(0.2f);
        Assert.Equal(0, Runtime.ExitCode);
        Runtime.Dispose();
    }

    [Fact]
    public void WhoLeavesWhileAMatchLoadsGetsOutAndSeesNothingOfIt()
    {
        Start();
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
        WaitUntil(() => Runtime.Scenes.FindFirst<LevelState>() is { BeganAt: not null });
        var match = Runtime.Scenes.FindFirst<LevelState>();
        Assert.True(GoBack());
        WaitUntil(() =>
        {
            var hasLeft = Runtime.Scenes.FindFirst<LevelState>() != match;
            Assert.True(hasLeft || Runtime.Scenes.FindFirst<Flaps>()!.Closed == 1);
            return hasLeft;
        });
        WaitFor(GameStates.MatchResults);
    }

    [Fact]
    public void TheLobbyGoesUnseenWhereAToyBoxComes()
    {
        Start();
        Confirm(GameStates.IdCard);
        WaitFor(GameStates.Lobby);
        var products = ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<ProductsManager>();
        WaitUntil(() => products.GetProducts(ClankersPlacements.OPEN_TOYBOX) is not null);
        Run(1);
        var lobby = Runtime.Scenes.FindFirst<LobbyView>()!;
        lobby.toyBoxButton.Submit();
        WaitUntil(() => lobby.inOutTimeline.IsPlaying, delta: 0);
        Assert.Equal(1, Runtime.Scenes.FindFirst<WaitingForServerView>()?.group.Alpha);
    }

    [Fact]
    public void PastTheMenusOneMatchFollowsTheOtherAndTheWayOutEndsTheProgram()
    {
        Start("-level", "coin-haul", "-drivers", "2", "-vehicle", "scout", "-name", "Pat");
        WaitFor(GameStates.InGame);
        var first = Runtime.Scenes.FindFirst<LevelState>();
        Assert.Equal(3, Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!.Players.Count);

        // The account is asked now and then, and is called otherwise.
        var services = ContextRoot.GetContainerByIdentifier(ContextId.Main);
        var account = services.Resolve<PlayerAccountManager>();
        var isAnswered = false;
        account.OnPlayerAccountUpdated += () => isAnswered = true;
        account.UpdatePlayerAccount();
        WaitUntil(() => isAnswered);
        Assert.Equal("Pat", services.Resolve<ILocalPersistenceManager>().GetPlayerName());

        EndMatch();
        WaitUntil(() => Runtime.Scenes.FindFirst<LevelState>() is { BeganAt: not null } next && next != first);
        WaitFor(GameStates.InGame);

        GoBack();
        GoBack();
        WaitUntil(() => Runtime.ExitCode is not null);
        Assert.Equal(0, Runtime.ExitCode);
    }

    [Fact]
    public void WhoPlaysAloneIsPaidAsSoonAsTheMatchIsDecided()
    {
        Start();
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
        WaitFor(GameStates.InGame);
        var inventory = ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<InventoryManager>();
        var coins = inventory.GetCoins();
        WinMatch();
        Run(1);
        GoBack();
        Run(0.2f);
        GoBack();
        WaitFor(GameStates.MatchResults);
        Run(1);
        GoBack();
        var curtain = Runtime.Scenes.FindFirst<UITransitionView>()!;
        WaitUntil(curtain.IsTransitionActive);
        var behindIt = "";
        WaitUntil(() =>
        {
            behindIt = curtain.IsTransitionActive() ? Runtime.Scenes.FindFirst<MetaTopHudView>()?.coinsText.Text : behindIt;
            return GameState.CurrentState == GameStates.Lobby;
        });

        // He sees them become more, from the first one on.
        Assert.Equal($"{coins}", behindIt);
        WaitUntil(() => Runtime.Scenes.FindFirst<MetaTopHudView>()!.coinsText.Text == $"{coins + 30}");
        Assert.Equal(coins + 30, inventory.GetCoins());
    }

    [Fact]
    public void AMatchThatNeverBeganHasNoResult()
    {
        Start();
        Confirm(GameStates.IdCard);
        Confirm(GameStates.Lobby);
        WaitFor(GameStates.InGame);
        WinMatch();
        WaitFor(GameStates.MatchResults);
        Assert.True(Runtime.Scenes.FindFirst<ResultsScreenView>()!.resultTitle.IsActive);
        Run(1);
        GoBack();
        WaitFor(GameStates.Lobby);
        Run(1);
        Runtime.Scenes.FindFirst<MetaTopHudView>()!.OnDevsLobbyEvent!();
        WaitFor(GameStates.DevsLobby);
        var menu = Runtime.Scenes.FindFirst<LevelMenuState>()!;
        menu.SelectClientMode("Client");
        menu.Play();
        WaitFor(GameStates.MatchResults);
        Assert.False(Runtime.Scenes.FindFirst<ResultsScreenView>()!.resultTitle.IsActive);
    }

    [Theory]
    [InlineData("-level cellar", "There is no level 'cellar'. There are coin-haul, course, ")]
    [InlineData("-connect localhost:many", "There is no server 'localhost:many'.")]
    public void WhatCantBePlayedIsToldAndEndsTheProgram(string arguments, string message)
    {
        Start(arguments.Split(' '));
        WaitUntil(() => Runtime.ExitCode is not null);
        Assert.Equal(1, Runtime.ExitCode);
        Assert.StartsWith(message, Assert.Single(TakeErrors()));
    }

    /// <summary>Behind the curtain nobody sees that Escape asks whether to end the program.</summary>
    private void WaitImpatientlyFor(GameStates screen)
    {
        WaitUntil(() =>
        {
            GoBack();
            return GameState.CurrentState == screen;
        });
        Assert.Null(Runtime.ExitCode);
    }

    /// <summary>The winners are known, and celebrate for a while.</summary>
    private void WinMatch()
    {
        var match = Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.HalcyonSession!;
        match.EntityManager.Singleton<GamemodeComponent>() =
            new GamemodeComponent { state = GamemodeState.Outro, timer = 6, result = GamemodeResult.TeamAWin };
    }

    /// <summary>Presses the main key of a screen, once it is there.</summary>
    private void Confirm(GameStates screen)
    {
        WaitFor(screen);
        Run(1);
        Runtime.Devices.Keyboard.Press(Key.Return);
        Runtime.RunFrame(1 / 60f);
        Runtime.Devices.Keyboard.Release(Key.Return);
        Runtime.RunFrame(1 / 60f);
    }
}
