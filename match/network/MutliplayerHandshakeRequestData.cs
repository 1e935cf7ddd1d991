using System.Diagnostics.CodeAnalysis;
using Zell.Clankers.Simulation;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>What a client tells the server about its player when it asks to play.</summary>
public struct MutliplayerHandshakeRequestData
{
    /// <summary>Proves who the player is where the server asks for that.</summary>
    public Hash128 authenticationToken;

    public string desiredName;

    public int desiredStartingVehicleId;

    /// <summary>Kept for peers that follow a player's way into the match.</summary>
    public long funnelId;

    /// <summary>Whatever somebody calls himself, it becomes a name that others can read.</summary>
    [MemberNotNull(nameof(desiredName))]
    public void SetDesiredName(string? name)
    {
        var clean = PlayerName.Clean(name);
        desiredName = clean.Length == 0 ? "INVALID" : clean;
    }

    public readonly void Serialize(ref BitWriter writer)
    {
        HcNetUtility.WriteHash128(ref writer, authenticationToken);
        writer.WriteText(desiredName);
        writer.WriteUInt((uint)desiredStartingVehicleId);
        writer.WriteULong((ulong)funnelId);
    }

    [MemberNotNull(nameof(desiredName))]
    public void Deserialize(ref BitReader reader)
    {
        authenticationToken = HcNetUtility.ReadHash128(ref reader);
        SetDesiredName(reader.ReadText());
        desiredStartingVehicleId = (int)reader.ReadUInt();
        funnelId = (long)reader.ReadULong();
    }
}
