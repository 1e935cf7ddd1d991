using System.Collections;
using System.Net;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Road;

/// <summary>Finds a match with others. Where no backend brings players together, bots take the seats.</summary>
public sealed class PreGameMatchState : CKStateLogicBehaviour
{
    private const int BotsWithoutOthers = 5;

    private IdentityManager identityManager = null!;
    private LevelManager levelManager = null!;
    private GamemodeManager gamemodeManager = null!;
    private MultiplayerContext multiplayerContext = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private MatchmakingPassword matchmakingPassword = null!;
    private MatchSearch? search;

    private PreGameMatchView view = null!;

    /// <summary>Made only if players are looked for.</summary>
    public ContentReference<SceneObject> screen = new("");

    [Inject]
    public void DoInject(
        IdentityManager identity,
        LevelManager levels,
        GamemodeManager gamemodes,
        MultiplayerContext context,
        ITransitionView transition,
        BasicGameStateNotifier gameState,
        MatchmakingPassword password,
        MatchSearch matchSearch)
    {
        (identityManager, levelManager, gamemodeManager, multiplayerContext) = (identity, levels, gamemodes, context);
        (transitionView, basicGameStateNotifier, matchmakingPassword, search) = (transition, gameState, password, matchSearch);
    }

    protected override void OnStateEnter(int inPortIndex)
    {
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.MatchMakingMenu);
        if (identityManager.GetSignInSource() == 0)
        {
            multiplayerContext.DesiredConnectionMode = ConnectionMode.SinglePlayer;
            levelManager.NumOfSingleplayerBots = BotsWithoutOthers;
            StateSendSignal("Play");
            return;
        }

        view = Runtime.Current.Content.Instantiate(screen, Owner).Now().GetInChildren<PreGameMatchView>()!;
        ShowGameMode();
        view.CancelEvent += OnCancelButton;
        StartRoutine(transitionView.TransitionOut());
        search!.Start(
            Owner.GetRequired<MatchmakingManager>(),
            MatchmakingMode.RooftopJoinSixPlayerVorazAreVudeGame,
            (int)matchmakingPassword.Get(),
            endPoint => StartRoutine(HandleMatchmakingSuccess(endPoint)),
            reason => StartRoutine(GiveUp(reason)));
    }

    protected override void OnStateUpdate()
    {
        if (search is { IsSearching: true })
        {
            search.Update(Runtime.Current.Time.DeltaTime);
            view.SetTimer(search.Elapsed);
        }
    }

    private void ShowGameMode()
    {
        if (gamemodeManager.GetGamemodeConfiguration(gamemodeManager.DesiredGamemodeId) is { } gamemode)
        {
            view.SetGameModeTitle(gamemode.titleKey);
            view.SetGameImage(gamemode.ModeIdentifier);
        }
    }

    private void OnCancelButton() => search!.Cancel();

    private IEnumerator HandleMatchmakingSuccess(IPEndPoint endPoint)
    {
        Runtime.Current.Sounds.Play("match.found");
        view.HideCancelButton();
        view.HideTimer();
        view.SetProgressText("6");
        multiplayerContext.DesiredConnectionMode = ConnectionMode.MultiplayClient;
        multiplayerContext.DesiredClientEndPoint = endPoint;
        yield return new WaitSeconds(1);
        yield return ExitState("Play");
    }

    /// <summary>The log has the reason; a player needs it only where he can do something about it.</summary>
    private IEnumerator GiveUp(string reason)
    {
        yield return transitionView.CloseWith(reason is "" or OtherVersion.Reason ? reason : "No match found. Please try again.");
        StateSendSignal("Cancel");
    }

    /// <summary>The curtain waits until it has opened before it closes.</summary>
    private IEnumerator ExitState(string port)
    {
        yield return transitionView.TransitionIn();
        StateSendSignal(port);
    }
}
