/*
 * Holds the settings that a networked world starts with; HcNetDriverSystem hands the limits and
 * timeouts to its driver only when it makes one, while a listening server reads ServerTimeScale
 * anew each update.
 */
using Zell.Engine.Content;

namespace Zell.Halcyon.Net;

/// <inheritdoc cref="IHcNetDriverConfiguration"/>
public sealed class HcNetDriverConfiguration : DataAsset, IHcNetDriverConfiguration
{
    public int MaxConnectAttempts { get; set; } = 60;

    public int ConnectTimeoutMs { get; set; } = 1000;

    public int DisconnectTimeoutMs { get; set; } = 30_000;

    public int NetworkRate { get; set; } = 30;

    public int ClientMinimumTicksAhead { get; set; } = 1;

    public float ClientTicksAheadRttFactor { get; set; } = 0.75f;

    public float ClientTimeDilationFactor { get; set; } = 0.15f;

    public float ServerTimeScale { get; set; } = 1;

    public int ServerMaxSupportedPlayers { get; set; } = 16;

    public int ServerMaxSnapshotSize { get; set; } = 1200;

    public bool UseSimulator { get; set; }

    public int SimulatorPacketDelayMs { get; set; } = 60;

    /// <summary>
    /// Cut down to the delay when the simulator is set up: 80 with a delay of 60 counts as 60.
    /// </summary>
    public int SimulatorPacketJitterMs { get; set; } = 10;

    public int SimulatorPacketDropPercentage { get; set; }
}
