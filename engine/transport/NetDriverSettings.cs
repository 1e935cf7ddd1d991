namespace Zell.Engine.Transport;

public sealed record NetDriverSettings
{
    /// <summary>How many admitted callers a listening driver serves at once.</summary>
    public int MaxConnections { get; init; } = 16;

    /// <summary>How many others may be there meanwhile who have yet to be admitted.</summary>
    public int MaxStrangers { get; init; } = 128;

    public int MaxConnectAttempts { get; init; } = 60;

    /// <summary>The time between two attempts to connect.</summary>
    public int ConnectTimeoutMs { get; init; } = 1000;

    /// <summary>After so long a silence a connection counts as lost.</summary>
    public int DisconnectTimeoutMs { get; init; } = 30_000;

    /// <summary>How long a caller may stay without being admitted.</summary>
    public int AdmissionTimeoutMs { get; init; } = 10_000;

    /// <summary>What both ends must have in common, such as a hash of what they play. Who calls with something else is refused.</summary>
    public ReadOnlyMemory<byte> Agreement { get; init; }

    /// <summary>What a caller shows where only certain ones may call. A secret.</summary>
    public ReadOnlyMemory<byte> Invitation { get; init; }

    /// <summary>What a listening driver must be shown, one of these; nothing where everybody may call.</summary>
    public IReadOnlyCollection<ReadOnlyMemory<byte>> Invitations { get; init; } = [];

    /// <summary>The bad line to act out, or none.</summary>
    public LineConditions? Simulator { get; init; }
}

/// <summary>How bad a simulated line is, in each direction.</summary>
/// <param name="DelayMs">How long a message is on its way.</param>
/// <param name="JitterMs">How much earlier or later than that it may arrive.</param>
/// <param name="DropPercentage">How many of a hundred messages are lost.</param>
/// <param name="MaxPacketCount">How many messages can be on their way at once; further ones are lost.</param>
public readonly record struct LineConditions(int DelayMs, int JitterMs, int DropPercentage, int MaxPacketCount);
