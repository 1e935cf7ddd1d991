using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>
/// On the entity of a player: the vehicle that the player drives. It outlives the player's entity, so that the vehicle of a player
/// who left can be found.
/// </summary>
public struct VehicleAttachedToPlayerState : ICleanupComponent
{
    public Entity vehicleEntity;

    public int playerId;

    /// <summary>The type that the player has asked for and not yet got.</summary>
    public int? wantedTypeId;
}
