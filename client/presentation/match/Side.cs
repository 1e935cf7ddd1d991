using System.Numerics;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>What the sides of a match wear, in linear light.</summary>
public static class TeamColours
{
    private static readonly Vector3 Tangerine = new(1, 0.195f, 0.028f);
    private static readonly Vector3 Azure = new(0.014f, 0.392f, 0.745f);

    /// <summary>Nothing for those without a team, who wear their own colours.</summary>
    public static Vector3? Of(TeamComponent.Team team) => team switch
    {
        TeamComponent.Team.TeamA => Tangerine,
        TeamComponent.Team.TeamB => Azure,
        _ => null,
    };
}
