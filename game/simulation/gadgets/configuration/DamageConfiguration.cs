namespace Zell.Clankers.Simulation;

/// <summary>How hard something hits.</summary>
public sealed class DamageConfiguration : DataAssetVariant
{
    public float DamageValue = 10;

    public DamageData ToDamageData() => new() { DamageValue = DamageValue };
}
