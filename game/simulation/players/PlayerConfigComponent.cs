using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Clankers.Simulation;

/// <summary>What a player brings into the match.</summary>
public struct PlayerConfigComponent : IComponent
{
    public int startingVehicleId;

    /// <summary>The player's own number, the same in every match.</summary>
    public long uniquePlayerId;

    public readonly void Serialize(ref BitWriter writer)
    {
        writer.WriteUInt((uint)startingVehicleId);
        writer.WriteULong((ulong)uniquePlayerId);
    }

    public void Deserialize(ref BitReader reader)
    {
        startingVehicleId = (int)reader.ReadUInt();
        uniquePlayerId = (long)reader.ReadULong();
    }
}
