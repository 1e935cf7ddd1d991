using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

public static class TeamComponentUtils
{
    /// <summary>The team of an entity; none for one that can't have any.</summary>
    public static TeamComponent GetEntityTeamComponent(Entity entity, EntityManager entities) =>
        entities.TryRead<TeamComponent>(entity, out var team) ? team : default;

    /// <summary>Nobody aims at his own team. Who has none aims at everybody.</summary>
    public static bool CanAimTargetTeam(TeamComponent ownerTeam, TeamComponent targetTeam) =>
        ownerTeam.Value == TeamComponent.Team.None || ownerTeam.Value != targetTeam.Value;
}
