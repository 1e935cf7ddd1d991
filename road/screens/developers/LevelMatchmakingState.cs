using System.Collections;
using System.Globalization;
using System.Net;
using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Lets developers look for any kind of match.</summary>
public sealed class LevelMatchmakingState : CKStateLogicBehaviour
{
    private MultiplayerContext multiplayerContext = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private MatchSearch search = null!;
    private bool isLeaving;

    public Label infoLabel = null!;
    public Label timerLabel = null!;
    public TextField passwordField = null!;
    public Toggle openGameToggle = null!;
    public Toggle fixedFourToggle = null!;
    public Toggle openVorazAreVudeToggle = null!;
    public Toggle openVorazAreVudeSixPlayersToggle = null!;
    public Toggle automationToggle = null!;
    public SceneObject findMatchSection = null!;
    public SceneObject matchmakingInProgressSection = null!;
    public Button findButton = null!;
    public Button cancelButton = null!;

    [Inject]
    public void DoInject(MultiplayerContext context, ITransitionView transition, BasicGameStateNotifier gameState, MatchSearch matchSearch) =>
        (multiplayerContext, transitionView, basicGameStateNotifier, search) = (context, transition, gameState, matchSearch);

    [CMDCommand("Looks for a match")]
    public void FindMatch()
    {
        if (search.IsSearching || isLeaving)
        {
            return;
        }

        findMatchSection.SetActive(false);
        matchmakingInProgressSection.SetActive(true);
        _ = int.TryParse(passwordField.Text, CultureInfo.InvariantCulture, out var password);
        search.Start(
            Owner.GetRequired<MatchmakingManager>(),
            GetActiveMatchmakingMode(),
            password,
            endPoint => StartRoutine(HandleMatchmakingSuccess(endPoint)),
            reason => Leave("Cancel", reason));
    }

    [CMDCommand("Chooses matches of six")]
    public void SelectVorazAreVudeSixPlayers() => openVorazAreVudeSixPlayersToggle.IsOn = true;

    public void SelectOpenVorazAreVude() => openVorazAreVudeToggle.IsOn = true;

    public void SelectAutomation() => automationToggle.IsOn = true;

    public void SetMatchPassword(int password) => passwordField.Text = password.ToString(CultureInfo.InvariantCulture);

    protected override void OnStateEnter(int inPortIndex)
    {
        StartRoutine(transitionView.TransitionOut());
        findButton.Clicked += FindMatch;
        cancelButton.Clicked += OnCancelButton;
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.MatchMakingMenu);
    }

    protected override void OnStateUpdate()
    {
        if (search.IsSearching)
        {
            search.Update(Runtime.Current.Time.DeltaTime);
            timerLabel.Text = search.Elapsed;
        }
    }

    private MatchmakingMode GetActiveMatchmakingMode() =>
        automationToggle.IsOn ? MatchmakingMode.AutomationGame
        : openGameToggle.IsOn ? MatchmakingMode.RooftopJoinOpenGame
        : fixedFourToggle.IsOn ? MatchmakingMode.RooftopJoinFourPlayersGame
        : openVorazAreVudeToggle.IsOn ? MatchmakingMode.RooftopJoinOpenVorazAreVudeGame
        : openVorazAreVudeSixPlayersToggle.IsOn ? MatchmakingMode.RooftopJoinSixPlayerVorazAreVudeGame
        : MatchmakingMode.RooftopJoinOpenGame;

    /// <summary>Also leads back while nothing is looked for.</summary>
    private void OnCancelButton()
    {
        if (search.IsSearching)
        {
            search.Cancel();
        }
        else if (findMatchSection.IsActive)
        {
            Leave("Cancel");
        }
    }

    private IEnumerator HandleMatchmakingSuccess(IPEndPoint endPoint)
    {
        cancelButton.Owner.SetActive(false);
        timerLabel.Owner.SetActive(false);
        multiplayerContext.DesiredClientEndPoint = endPoint;
        infoLabel.Text = $"Got Match!! {endPoint}";
        yield return new WaitSeconds(2);
        infoLabel.Text = "Prepare yourself!!";
        yield return new WaitSeconds(1);
        Leave("PlayLevel");
    }

    /// <param name="port">The way out.</param>
    /// <param name="reason">Why there is no match, for the developer to read.</param>
    private void Leave(string port, string reason = "")
    {
        if (!isLeaving)
        {
            isLeaving = true;
            StartRoutine(ExitState(port, reason));
        }
    }

    private IEnumerator ExitState(string port, string reason)
    {
        yield return transitionView.CloseWith(reason);
        StateSendSignal(port);
    }
}
