using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Clankers.Ui;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Shows how the match went, and leads home or into the next one.</summary>
public sealed class ResultsScreenState : CKStateLogicBehaviour
{
    private const float RetryWaitSeconds = 1;
    private const int MaxTimesRetry = 3;

    public ResultsScreenView view = null!;

    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    private PilotMetaViewProvider pilotMetaViewProvider = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private ITransitionView uiTransitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private MatchmakingPassword? matchmakingPassword;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private MatchNotes matchNotes = null!;
    private MultiplayerContext multiplayerContext = null!;
    private ClankersMatchApiWrapper matchApiWrapper = null!;
    private int timesRetry;
    private bool isWaiting;

    /// <inheritdoc cref="LobbyIdleState.CurrentMatchmakingPassword"/>
    public int CurrentMatchmakingPassword
    {
        get => (int)(matchmakingPassword?.Get() ?? MatchmakingPassword.DefaultValue);
        set => matchmakingPassword?.Set((MatchmakingPassword.Value)value);
    }

    private bool HasSeenEnd => matchNotes.Result != GamemodeResult.None;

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

    [Inject]
    public void DoInjectMatch(MultiplayerContext multiplayerContext, ClankersMatchApiWrapper matchApiWrapper) =>
        (this.multiplayerContext, this.matchApiWrapper) = (multiplayerContext, matchApiWrapper);

    public void OnHome() => Leave("Lobby");

    public void OnPlayAgain() => Leave("Play");

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.MatchResults);

    protected override void OnStateEnter(int inPortIndex)
    {
        view.SetVisible(false);
        if (!multiplayerContext.IsAuthenticatedMatch)
        {
            Show(matchNotes.Result);
            return;
        }

        // The server may still be telling the backend. Nobody has to wait for that.
        (timesRetry, isWaiting) = (1, true);
        uiTransitionView.SetMessage("Waiting for the result...");
        uiTransitionView.SetWayOut(ShowScreenWithoutResults);
        AskForResult();
    }

    /// <summary>The next match may never come about, and then has nothing to show.</summary>
    protected override void OnStateExit(int? exitPoint)
    {
        isWaiting = false;
        matchNotes.Clear();
    }

    private void AskForResult() => matchApiWrapper.GetMatchResults(
        new ClankersEndMatchResultsRequestDto { MId = multiplayerContext.AuthenticatedMatchId }, OnResultsReceived, OnErrorGettingResults);

    private void OnResultsReceived(ClankersEndMatchResultsDto reply) => StopWaiting(GetMatchResult(reply));

    private void ShowScreenWithoutResults() => StopWaiting(null);

    private void OnErrorGettingResults(ErrorResult error)
    {
        if (!isWaiting)
        {
            return;
        }

        // Who left before the end would wait in vain, as the others still play.
        if (!HasSeenEnd)
        {
            ShowScreenWithoutResults();
            return;
        }

        if (timesRetry > MaxTimesRetry)
        {
            EngineLog.Warning($"The backend gave no result of the match after {timesRetry - 1} retries.");
            ShowScreenWithoutResults();
            return;
        }

        StartRoutine(Retry(timesRetry * RetryWaitSeconds));
        timesRetry++;
    }

    private IEnumerator Retry(float seconds)
    {
        yield return new WaitSeconds(seconds);
        if (isWaiting)
        {
            AskForResult();
        }
    }

    /// <summary>Answers may come after the player has had enough.</summary>
    private void StopWaiting(GamemodeResult? result)
    {
        if (isWaiting)
        {
            isWaiting = false;
            uiTransitionView.SetWayOut(null);
            Show(result);
        }
    }

    private static GamemodeResult GetMatchResult(ClankersEndMatchResultsDto reply)
    {
        if (reply is { IsW: false, IsL: false, IsD: false })
        {
            EngineLog.Warning("Match result for player is not win, lost or draw!!!");
        }

        return reply.IsW ? GamemodeResult.Win : reply.IsL ? GamemodeResult.Lose : reply.IsD ? GamemodeResult.Draw : GamemodeResult.None;
    }

    /// <param name="result">Nothing as long as the backend hasn't answered.</param>
    private void Show(GamemodeResult? result)
    {
        // Who came back with another vehicle sees that one beside his row.
        var own = matchNotes.Teams.SelectMany(team => team.Players).FirstOrDefault(player => player.IsSelf)?.Vehicle ?? VehicleId.None;
        var vehicle = own != VehicleId.None ? own : localPersistenceManager.GetVehiclesSelected().Find(id => id != VehicleId.None);
        if (vehicle != VehicleId.None)
        {
            view.AddVehicle(vehicleMetaViewProvider.GetVehicle(vehicle));
        }

        view.AddPilot(pilotMetaViewProvider.GetPilot(pilotMetaViewProvider.GetPilotsIdList()[0]), result ?? GamemodeResult.None);
        if (result is null or GamemodeResult.None)
        {
            view.HideMatchResults(isLate: result is null && HasSeenEnd);
        }
        else
        {
            view.SetWinLoseDrawText(result.Value);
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
        while (view.pilotMetaView.IsLoading || view.vehicleMetaView.IsLoading)
        {
            yield return null;
        }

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
