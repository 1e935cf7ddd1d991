namespace Zell.Clankers.Services;

/// <summary>What a player has.</summary>
public sealed class ClankersInventoryDto
{
    public ClankersCogbitDto Tk = new();

    /// <summary>Coins.</summary>
    public int C;

    /// <summary>Toy boxes that are still closed.</summary>
    public int Tb;

    /// <summary>Vehicles.</summary>
    public List<ClankersVehicleDto> V = [];
}

public sealed class ClankersCogbitDto
{
    /// <summary>Collected toward the next toy box.</summary>
    public int A;

    /// <summary>Left in the bag.</summary>
    public int Cm;

    /// <summary>Seconds until the bag is full again.</summary>
    public long Rf;
}

public sealed class ClankersVehicleDto
{
    /// <summary>The item type.</summary>
    public long Id;

    /// <summary>The level.</summary>
    public int L;

    /// <summary>Upgrade parts held.</summary>
    public int Up;

    public int Tr;
    public int R;
}
