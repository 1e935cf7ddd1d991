namespace Zell.Clankers.Collections;

// The numbers are stored with the player's choices: a new kind takes a new one.
public enum VehicleId
{
    None = 0,
    Jeep = 1,
    Tank = 2,
    Hauler = 3,
    Racer = 4,
    Scout = 5,
}

public enum VehicleRarity
{
    Common = 0,
    Uncommon = 1,
    Rare = 2,
    Epic = 3,
    Legendary = 4,
}

public enum VehicleSize
{
    SuperLight = 0,
    Light = 1,
    Medium = 2,
    Heavy = 3,
}

public enum VehicleGadgetType
{
    BubbleGun = 0,
    Melee = 1,
    Deploy = 2,
    Rocket = 3,
    Pellets = 4,
    Pulse = 5,
}

public enum VehicleAttackRange
{
    Close = 0,
    Medium = 1,
    Long = 2,
}

/// <summary>What an upgrade makes better.</summary>
public enum VehicleUpgradePartType
{
    HEALTH_POINTS = 0,

    /// <summary>Of one use of the gadget, in however many shots.</summary>
    DAMAGE = 1,

    /// <summary>At the top, in km/h.</summary>
    SPEED = 2,

    /// <summary>In m/s².</summary>
    ACCELERATION = 3,
}
