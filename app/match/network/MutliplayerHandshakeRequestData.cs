using System.Diagnostics.CodeAnalysis;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>What a client tells the server about its player when it asks to play.</summary>
public struct MutliplayerHandshakeRequestData
{
    private const int MaxNameLength = 31;

    /// <summary>Proves who the player is where the server asks for that.</summary>
    public Hash128 authenticationToken;

    public string desiredName;

    public int desiredStartingVehicleId;

    /// <summary>Kept for peers that follow a player's way into the match.</summary>
    public long funnelId;

    /// <summary>Others see the name and logs carry it, so it has to be a short line.</summary>
    [MemberNotNull(nameof(desiredName))]
    public void SetDesiredName(string? name)
    {
        var line = string.Concat((name ?? "").Where(sign => !char.IsControl(sign)).Take(MaxNameLength));
        desiredName = line.Length == 0 ? "INVALID" : line;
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
