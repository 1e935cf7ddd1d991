namespace Zell.Clankers.Simulation;

/// <summary>What something takes from the health of those it hits.</summary>
public struct DamageData
{
    public float DamageValue;
}
