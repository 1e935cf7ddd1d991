using System.Net;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Owns the one end of the wire that a networked world has, and reads it once a frame.</summary>
[UpdateIn<HcNetPreSimGroup>]
public sealed class HcNetDriverSystem(World world) : EntitySystem(world)
{
    /// <summary>There is none before the first <see cref="Connect"/> or <see cref="Listen"/>.</summary>
    public NetDriver? Driver { get; private set; }

    /// <summary>The settings last used. The wire itself keeps those that it was made with.</summary>
    public IHcNetDriverConfiguration? Configuration { get; private set; }

    /// <summary>What a server and its clients must have in common: a hash of whatever the game can't be played together without.</summary>
    public ReadOnlyMemory<byte> Agreement { get; set; }

    /// <summary>What a client shows a server that takes only certain calls. A secret.</summary>
    public Hash128 Invitation { get; set; }

    /// <summary>What a server must be shown, one of these; nothing where everybody may call.</summary>
    public IReadOnlyCollection<Hash128> Invitations { get; set; } = [];

    /// <summary>Begins to call a server. The connection's state tells how it goes.</summary>
    public Connection Connect(IHcNetDriverConfiguration configuration, IPEndPoint endPoint) =>
        CreateDriver(configuration).Connect(endPoint);

    /// <summary>Begins to take calls; false when that is not possible, with a word in the log.</summary>
    public bool Listen(IHcNetDriverConfiguration configuration, IPEndPoint endPoint)
    {
        if (CreateDriver(configuration).Listen(endPoint))
        {
            return true;
        }

        EngineLog.Error("HcServerConnectionSystem: Failed to bind to endpoint");
        return false;
    }

    internal static LineConditions CreateSimulatorParameters(IHcNetDriverConfiguration configuration) => new(
        DelayMs: configuration.SimulatorPacketDelayMs,
        JitterMs: Math.Min(configuration.SimulatorPacketJitterMs, configuration.SimulatorPacketDelayMs),
        DropPercentage: configuration.SimulatorPacketDropPercentage,
        MaxPacketCount: ((configuration.SimulatorPacketDelayMs * configuration.NetworkRate * 6) + 1998) / 1000);

    protected override void OnUpdate() => Driver?.Update(Runtime.Current.Time.RealDeltaTime * 1000);

    protected override void OnDestroy() => Driver?.Dispose();

    private NetDriver CreateDriver(IHcNetDriverConfiguration configuration)
    {
        Configuration = configuration;
        return Driver ??= new NetDriver(new NetDriverSettings
        {
            MaxConnections = configuration.ServerMaxSupportedPlayers,
            MaxConnectAttempts = configuration.MaxConnectAttempts,
            ConnectTimeoutMs = configuration.ConnectTimeoutMs,
            DisconnectTimeoutMs = configuration.DisconnectTimeoutMs,
            Agreement = Agreement,
            Invitation = ToBytes(Invitation),
            Invitations = [.. Invitations.Select(ToBytes)],
            Simulator = configuration.UseSimulator ? CreateSimulatorParameters(configuration) : null,
        });
    }

    private static ReadOnlyMemory<byte> ToBytes(Hash128 hash)
    {
        var writer = new BitWriter(new byte[16]);
        HcNetUtility.WriteHash128(ref writer, hash);
        return writer.Finish().ToArray();
    }
}
