namespace Zell.Clankers.Accounts;

/// <summary>What a player has. <see cref="AccountRules"/> change it.</summary>
public sealed class Account
{
    /// <summary>The player's number on all machines.</summary>
    public long CoreUserId { get; init; }

    public string Name { get; set; } = "";

    public int Experience { get; set; }

    public int Coins { get; set; }

    public int ToyBoxes { get; set; }

    /// <summary>Collected toward the next toy box.</summary>
    public int Cogbits { get; set; }

    /// <summary>Still to be won before the bag is filled again.</summary>
    public int CogbitsInBag { get; set; }

    /// <summary>In seconds since 1970.</summary>
    public long BagRefillsAt { get; set; }

    /// <summary>By item type.</summary>
    public Dictionary<long, OwnedVehicle> Vehicles { get; init; } = [];

    public int Level => 1 + (Experience / AccountRules.ExperiencePerLevel);
}

public sealed class OwnedVehicle
{
    public int Level { get; set; } = 1;

    /// <summary>Held for its next level.</summary>
    public int Parts { get; set; }
}
