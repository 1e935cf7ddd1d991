using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>The scores of both sides, the player's own first, whichever his team is.</summary>
public sealed class UIVorazAreVudeHud : GamemodeObserverBehaviourBase
{
    public Label LocalScoreLabel = null!;

    public Label OpponentScoreLabel = null!;

    private VorazAreVudePresentationState? vorazAreVudePresentationState;
    private (int Local, int Opponent) shown = (-1, -1);

    public override void Init(IHcSession session, GamemodeObserverState observerState)
    {
        vorazAreVudePresentationState = session.GetSessionState<VorazAreVudePresentationState>();
        base.Init(session, observerState);
    }

    protected override void OnUpdate()
    {
        if (CurrentGamemodeState != GamemodeState.Playing || vorazAreVudePresentationState is not { } match)
        {
            return;
        }

        var isTeamB = match.GetPlayerTeam(ObserverState.TargetPlayerId) == TeamComponent.Team.TeamB;
        var scores = isTeamB ? (match.TeamBScore, match.TeamAScore) : (match.TeamAScore, match.TeamBScore);
        if (scores != shown)
        {
            shown = scores;
            LocalScoreLabel.Text = Texts.Number(shown.Local);
            OpponentScoreLabel.Text = Texts.Number(shown.Opponent);
        }
    }
}
