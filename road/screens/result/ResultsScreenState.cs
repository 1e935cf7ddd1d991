using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Shows how the match went, and leads home or into the next one.</summary>
public sealed class ResultsScreenState : CKStateLogicBehaviour
{
    public ResultsScreenView view = null!;

    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    private PilotMetaViewProvider pilotMetaViewProvider = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private ITransitionView uiTransitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private MatchmakingPassword? matchmakingPassword;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private MatchNotes matchNotes = null!;

    /// <inheritdoc cref="LobbyIdleState.CurrentMatchmakingPassword"/>
    public int CurrentMatchmakingPassword
    {
        get => (int)(matchmakingPassword?.Get() ?? MatchmakingPassword.DefaultValue);
        set => matchmakingPassword?.Set((MatchmakingPassword.Value)value);
    }

    [Inject]
    public void DoInject(
        VehicleMetaViewProvider vehicleMetaViewProvider,
        PilotMetaViewProvider pilotMetaViewProvider,
        ILocalPersistenceManager localPersistenceManager,
        ITransitionView uiTransitionView,
        BasicGameStateNotifier basicGameStateNotifier,
        MatchmakingPassword matchmakingPassword,
        CurrentAnimationsPlaying currentAnimationsPlaying,
        MatchNotes matchNotes)
    {
        this.vehicleMetaViewProvider = vehicleMetaViewProvider;
        this.pilotMetaViewProvider = pilotMetaViewProvider;
        this.localPersistenceManager = localPersistenceManager;
        this.uiTransitionView = uiTransitionView;
        this.basicGameStateNotifier = basicGameStateNotifier;
        this.matchmakingPassword = matchmakingPassword;
        this.currentAnimationsPlaying = currentAnimationsPlaying;
        this.matchNotes = matchNotes;
    }

    public void OnHome() => Leave("Lobby");

    public void OnPlayAgain() => Leave("Play");

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.MatchResults);

    protected override void OnStateEnter(int inPortIndex)
    {
        view.SetVisible(false);
        Show(matchNotes.Result);
    }

    private void Show(GamemodeResult result)
    {
        var vehicle = localPersistenceManager.GetVehiclesSelected().Find(id => id != VehicleId.None);
        if (vehicle != VehicleId.None)
        {
            view.AddVehicle(vehicleMetaViewProvider.GetVehicle(vehicle));
        }

        view.AddPilot(pilotMetaViewProvider.GetPilot(pilotMetaViewProvider.GetPilotsIdList()[0]), result);
        if (result == GamemodeResult.None)
        {
            view.HideMatchResults();
        }
        else
        {
            view.SetWinLoseDrawText(result);
            ShowTeams();
        }

        StartRoutine(Enter());
    }

    private void ShowTeams()
    {
        if (matchNotes.Teams is [var winners, var losers])
        {
            view.SetWinningTeamData(winners);
            view.SetLoosingTeamData(losers);
        }
        else
        {
            view.HideRanking();
        }
    }

    private IEnumerator Enter()
    {
        yield return uiTransitionView.TransitionOut();
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.MatchResults);
        view.SetVisible(true);
        view.PlayInAnimation(currentAnimationsPlaying, () =>
        {
            view.HomeEvent += OnHome;
            view.PlayEvent += OnPlayAgain;
        });
    }

    private void Leave(string port)
    {
        (view.HomeEvent, view.PlayEvent) = (null, null);
        view.PlayOutAnimation(currentAnimationsPlaying, () => StartRoutine(CloseCurtain(port)));
    }

    private IEnumerator CloseCurtain(string port)
    {
        yield return uiTransitionView.TransitionIn();
        StateSendSignal(port);
    }
}
