using Zell.Halcyon.Net;

namespace Zell.Clankers.Matches;

/// <summary>The settings of the network as content has them, but a developer may act out another line from the next match on.</summary>
public sealed class MultiplayerDriverConfig(IHcNetDriverConfiguration baseConfig) : IHcNetDriverConfiguration
{
    public int MaxConnectAttempts => baseConfig.MaxConnectAttempts;

    public int ConnectTimeoutMs => baseConfig.ConnectTimeoutMs;

    public int DisconnectTimeoutMs => baseConfig.DisconnectTimeoutMs;

    public int NetworkRate => baseConfig.NetworkRate;

    public int ClientMinimumTicksAhead { get; set; } = baseConfig.ClientMinimumTicksAhead;

    public float ClientTicksAheadRttFactor => baseConfig.ClientTicksAheadRttFactor;

    public float ClientTimeDilationFactor => baseConfig.ClientTimeDilationFactor;

    public float ServerTimeScale => baseConfig.ServerTimeScale;

    public int ServerMaxSupportedPlayers => baseConfig.ServerMaxSupportedPlayers;

    public int ServerMaxSnapshotSize => baseConfig.ServerMaxSnapshotSize;

    public bool UseSimulator { get; set; } = baseConfig.UseSimulator;

    public int SimulatorPacketDelayMs { get; set; } = baseConfig.SimulatorPacketDelayMs;

    public int SimulatorPacketJitterMs { get; set; } = baseConfig.SimulatorPacketJitterMs;

    public int SimulatorPacketDropPercentage { get; set; } = baseConfig.SimulatorPacketDropPercentage;
}
