using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Ui;

/// <summary>
/// The scores of both sides, the player's own first, whichever his team is. Delivered coins are counted one by one, and each makes its
/// score hop.
/// </summary>
public sealed class UIVorazAreVudeHud : GamemodeObserverBehaviourBase
{
    /// <summary>From one coin to the next, in seconds.</summary>
    private const float CountingTime = 0.14f;

    /// <summary>The hop of a score, below the label that shows it.</summary>
    private const string CountClip = "count";

    public Label LocalScoreLabel = null!;

    public Label OpponentScoreLabel = null!;

    private VorazAreVudePresentationState? vorazAreVudePresentationState;
    private (int Local, int Opponent) scores;
    private (int Local, int Opponent) shown = (-1, -1);
    private float untilNext;

    public override void Init(IHcSession session, GamemodeObserverState observerState)
    {
        vorazAreVudePresentationState = session.GetSessionState<VorazAreVudePresentationState>();
        base.Init(session, observerState);
    }

    protected override void OnUpdate()
    {
        if (CurrentGamemodeState >= GamemodeState.Playing && vorazAreVudePresentationState is { } match)
        {
            var isTeamB = match.GetPlayerTeam(ObserverState.TargetPlayerId) == TeamComponent.Team.TeamB;
            scores = isTeamB ? (match.TeamBScore, match.TeamAScore) : (match.TeamAScore, match.TeamBScore);
        }

        untilNext = CurrentGamemodeState > GamemodeState.Playing ? 0 : untilNext - Runtime.Current.Time.DeltaTime;
        if (scores != shown && untilNext <= 0 && CurrentGamemodeState >= GamemodeState.Playing)
        {
            untilNext = CountingTime;
            shown = (Count(LocalScoreLabel, shown.Local, scores.Local), Count(OpponentScoreLabel, shown.Opponent, scores.Opponent));
        }
    }

    /// <summary>Who comes late sees the score at once, and nobody reads how it ended beside another one.</summary>
    private int Count(Label label, int from, int to)
    {
        if (from == to)
        {
            return to;
        }

        var next = from < 0 || to < from || CurrentGamemodeState > GamemodeState.Playing ? to : from + 1;
        label.Text = Texts.Number(next);
        if (from >= 0)
        {
            label.Get<ClipPlayer>()?.Play(CountClip);
        }

        return next;
    }
}
