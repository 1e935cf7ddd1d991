namespace Zell.Clankers.Services;

/// <summary>Where in the game something is sold.</summary>
public enum ClankersPlacements
{
    GARAGE = 0,
    END_MATCH = 1,
    OPEN_TOYBOX = 2,
}

/// <summary>What is offered at a placement, or the one product of it that is ordered.</summary>
public sealed class ClankersProductDataDto
{
    /// <summary>One of <see cref="ClankersPlacements"/>.</summary>
    public int Placement;

    public List<ClankersProductDto> Products = [];
}

public sealed class ClankersProductDto
{
    public List<ClankersProductItemDto> Contents = [];
    public List<ClankersProductItemDto> Price = [];
}

public sealed class ClankersProductItemDto
{
    /// <summary>One of <see cref="ClankersProductItemType"/>.</summary>
    public int T;

    /// <summary>The item type of the vehicle that it is for; 0 if none, or not yet known.</summary>
    public long Id;

    /// <summary>How many; of a vehicle's level, which one.</summary>
    public int A;

    public ClankersProductItemDto()
    {
    }

    public ClankersProductItemDto(int type, int amount, long id = 0) => (T, A, Id) = (type, amount, id);
}

public static class ClankersProductItemType
{
    public const int Coins = 1;
    public const int Cogbits = 2;
    public const int ToyBoxes = 3;
    public const int UpgradeParts = 4;
    public const int VehicleLevel = 5;
}
