namespace Zell.Clankers.Services;

/// <summary>The numbers of the game around the match.</summary>
public sealed class ClankersConfigDto
{
    /// <summary>Cogbits in a full bag.</summary>
    public int Tc;

    /// <summary>Cogbits that a toy box needs.</summary>
    public int Txb;

    public List<ClankersConfigVehicleDto> V = [];
}

public sealed class ClankersConfigVehicleDto
{
    /// <summary>The item type.</summary>
    public long Id;

    public List<ClankersConfigVehicleLevelDto> L = [];
}

/// <summary>What leads from a level to the next; nothing at the highest.</summary>
public sealed class ClankersConfigVehicleLevelDto
{
    /// <summary>The level from which it leads on.</summary>
    public int L;

    /// <summary>Upgrade parts.</summary>
    public int Up;

    /// <summary>Coins.</summary>
    public int C;
}
