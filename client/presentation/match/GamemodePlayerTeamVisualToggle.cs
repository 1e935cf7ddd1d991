using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Shows one of two objects, by the team of the player in front of the screen.</summary>
public sealed class GamemodePlayerTeamVisualToggle : Behaviour
{
    /// <summary>Counts for a player who lost his team.</summary>
    public TeamComponent.Team DefaultTeam;

    public SceneObject? TeamARoot;

    public SceneObject? TeamBRoot;

    private GamemodePresentationState? gamemode;
    private TeamComponent.Team observerTeam;

    protected override void OnStart()
    {
        gamemode = Get<HcSessionBehaviour>()?.Session?.GetSessionState<GamemodePresentationState>();
        Enabled = gamemode is not null;
    }

    protected override void OnUpdate()
    {
        if (gamemode!.GlobalObserverTeam == observerTeam)
        {
            return;
        }

        observerTeam = gamemode.GlobalObserverTeam;
        var shown = observerTeam == TeamComponent.Team.None ? DefaultTeam : observerTeam;
        TeamARoot?.SetActive(shown == TeamComponent.Team.TeamA);
        TeamBRoot?.SetActive(shown == TeamComponent.Team.TeamB);
    }
}
