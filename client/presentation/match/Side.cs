using System.Numerics;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Whose a thing is for the player in front of the screen. His side is tangerine and round, the other azure and pointed.</summary>
public enum Side
{
    /// <summary>Nobody's: it wears its own colours.</summary>
    None = 0,
    Own = 1,
    Other = 2,
}

public static class Sides
{
    private static readonly Vector3 Tangerine = new(1, 0.195f, 0.028f);
    private static readonly Vector3 Azure = new(0.014f, 0.392f, 0.745f);

    /// <summary>Who only looks on sees team A as the own one.</summary>
    public static Side Of(TeamComponent.Team team, TeamComponent.Team viewer) => team switch
    {
        TeamComponent.Team.None => Side.None,
        _ when team == viewer => Side.Own,
        TeamComponent.Team.TeamA when viewer == TeamComponent.Team.None => Side.Own,
        _ => Side.Other,
    };

    /// <summary>What a side wears, in linear light; nothing for those without one.</summary>
    public static Vector3? ColourOf(Side side) => side switch
    {
        Side.Own => Tangerine,
        Side.Other => Azure,
        _ => null,
    };
}
