using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>The team of a player, a vehicle, a drop zone or a spawn point.</summary>
public struct TeamComponent : IComponent
{
    public Team Value;

    public enum Team
    {
        None = 0,
        TeamA = 1,
        TeamB = 2,
    }

    public static Team GetOtherTeam(Team team) => team switch
    {
        Team.None => Team.None,
        Team.TeamA => Team.TeamB,
        _ => Team.TeamA,
    };
}

public sealed class TeamComponentAuthoring : Authoring
{
    public TeamComponent.Team Value;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new TeamComponent { Value = Value });
}
