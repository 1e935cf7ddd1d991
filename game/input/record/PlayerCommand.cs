namespace Zell.Clankers.Input;

/// <summary>A wish of a player that is no driving. It stands in the input of one tick.</summary>
public record struct PlayerCommand(PlayerCommandId Id, int Arg0);

public enum PlayerCommandId : uint
{
    None = 0,

    /// <summary>The argument is the vehicle type.</summary>
    ChangeVehicle = 1,

    /// <summary>The argument is 1 to freeze and 0 to release. No rule heeds it yet.</summary>
    VehicleFreeze = 2,

    /// <summary>The argument is the player who gets the credit.</summary>
    VehicleSuicide = 3,
}
