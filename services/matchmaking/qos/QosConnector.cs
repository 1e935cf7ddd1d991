using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>How far a server is from the player.</summary>
public sealed class QosResult
{
    public long Location;
    public string? Region;

    /// <summary>In milliseconds, there and back.</summary>
    public int Latency;

    /// <summary>From 0 to 1.</summary>
    public float PacketLoss;
}

/// <summary>What a ticket tells of the player's latencies.</summary>
public sealed class QosTicketInfo
{
    public List<QosResult> QosResults = [];
}

/// <summary>Carries what was measured to the tickets. There is one for the whole program.</summary>
public sealed class QosConnector
{
    private static readonly ConditionalWeakTable<Runtime, QosConnector> Connectors = [];

    private Func<List<QosResult>>? provider;

    public static QosConnector Instance => Connectors.GetOrCreateValue(Runtime.Current);

    public void Reset() => provider = null;

    public void RegisterProvider(Func<List<QosResult>> results) => provider = results;

    /// <summary>The results; nothing if nobody measured.</summary>
    public QosTicketInfo? Execute() => provider is null ? null : new QosTicketInfo { QosResults = provider() };
}
