using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;

namespace Zell.Clankers.Road;

/// <summary>Shows a simple screen: opens the curtain before it.</summary>
public abstract class SimpleScreenState(BasicGameStateNotifier.GameStates gameState) : CKStateLogic
{
    [Inject]
    public ITransitionView? TransitionView { get; private set; }

    [Inject]
    public BasicGameStateNotifier? BasicGameStateNotifier { get; private set; }

    protected override void OnStateEnter(int inPortIndex) => StaticLifecycleHub.GetInstance().StartStepRoutine(Open());

    private IEnumerator Open()
    {
        yield return TransitionView!.TransitionOut();
        BasicGameStateNotifier!.ChangeGameState(gameState);
    }
}

public sealed class MenuState() : SimpleScreenState(BasicGameStateNotifier.GameStates.Lobby);

public sealed class ResultState() : SimpleScreenState(BasicGameStateNotifier.GameStates.MatchResults);

/// <summary>Closes the curtain and leaves the screen.</summary>
public sealed class LeaveScreenState : CKStateLogic
{
    [Inject]
    public ITransitionView? TransitionView { get; private set; }

    protected override void OnStateEnter(int inPortIndex) => StaticLifecycleHub.GetInstance().StartStepRoutine(Leave());

    private IEnumerator Leave()
    {
        yield return TransitionView!.TransitionIn();
        StateSendSignal("Left");
    }
}

/// <summary>Leaves the menu for the match that the player has chosen.</summary>
public sealed class PlayState : CKStateLogic
{
    [Inject]
    public LobbyToGameplayConfigurator? LobbyToGameplayConfigurator { get; private set; }

    [Inject]
    public ILocalPersistenceManager? LocalPersistenceManager { get; private set; }

    protected override void OnStateEnter(int inPortIndex)
    {
        LobbyToGameplayConfigurator!.AllSetUpEvent += Leave;
        LobbyToGameplayConfigurator.DoSetup();
    }

    protected override void OnStateExit(int? exitPoint) => LobbyToGameplayConfigurator!.AllSetUpEvent -= Leave;

    private void Leave() => StateSendSignal(LocalPersistenceManager!.GetGameModeSelected() == GamemodeIdentifier.FreeRoam ? "Playground" : "Play");
}
