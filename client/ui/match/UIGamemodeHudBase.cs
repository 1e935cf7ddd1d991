using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>What every game mode shows: its name, the clock, the countdown and how it ended.</summary>
public sealed class UIGamemodeHudBase : GamemodeObserverBehaviourBase
{
    /// <summary>So many seconds before the end the clock turns gold.</summary>
    private const int LastSeconds = 10;

    public Label GamemodeNameLabel = null!;

    public Label TimerLabel = null!;

    public SceneObject VictoryRoot = null!;

    public SceneObject DefeatRoot = null!;

    public SceneObject DrawRoot = null!;

    /// <summary>One for each number of whole seconds left; the first one stays when the countdown is over.</summary>
    public SceneObject[] CountdownRoots = [];

    /// <summary>Says what to do, until that begins.</summary>
    public SceneObject? AimRoot;

    private GamemodePresentationState? gamemodePresentationState;
    private int shownSeconds = -1;

    public override void Init(IHcSession session, GamemodeObserverState observerState)
    {
        gamemodePresentationState = session.GetSessionState<GamemodePresentationState>();
        GamemodeNameLabel.Text = gamemodePresentationState?.GamemodeTitleKey ?? "";
        base.Init(session, observerState);
    }

    protected override void OnUpdate()
    {
        switch (CurrentGamemodeState)
        {
            case GamemodeState.Playing:
                ShowTime((int)MathF.Round(CurrentGamemodeTimer));
                break;
            case GamemodeState.Countdown:
                for (var i = 0; i < CountdownRoots.Length; i++)
                {
                    CountdownRoots[i].SetActive(i == (int)CurrentGamemodeTimer);
                }

                break;
        }
    }

    /// <summary>After a slow frame it may still be at an earlier number.</summary>
    protected override void OnCountdownStateExited()
    {
        foreach (var number in CountdownRoots.Skip(1))
        {
            number.SetActive(false);
        }
    }

    protected override void OnGamemodeStateChange(GamemodeState state)
    {
        AimRoot?.SetActive(state is GamemodeState.Waiting or GamemodeState.Intro);
        base.OnGamemodeStateChange(state);
    }

    protected override void OnOutroStateEntered()
    {
        var team = gamemodePresentationState?.GetPlayerTeam(ObserverState.TargetPlayerId) ?? TeamComponent.Team.None;
        var result = GamemodeComponent.GetLocalResultForPlayerTeam(CurrentGamemodeResult, team);
        VictoryRoot.SetActive(result == GamemodeResult.Win);
        DefeatRoot.SetActive(result == GamemodeResult.Lose);
        DrawRoot.SetActive(result == GamemodeResult.Draw);
    }

    private void ShowTime(int seconds)
    {
        if (seconds != shownSeconds)
        {
            shownSeconds = seconds;
            TimerLabel.Text = Texts.Clock(seconds);
            TimerLabel.Color = seconds <= LastSeconds ? Palette.Gold : Palette.Paper;
        }
    }
}
