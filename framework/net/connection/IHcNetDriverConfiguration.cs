namespace Zell.Halcyon.Net;

/// <summary>The settings of everything that has to do with the network.</summary>
public interface IHcNetDriverConfiguration
{
    /// <summary>How often a client tries to connect before it gives up.</summary>
    int MaxConnectAttempts { get; }

    /// <summary>The time between two attempts.</summary>
    int ConnectTimeoutMs { get; }

    /// <summary>After so long a silence a connection counts as lost.</summary>
    int DisconnectTimeoutMs { get; }

    /// <summary>How many messages a second the simulated line must be able to hold.</summary>
    int NetworkRate { get; }

    /// <summary>A client computes at least so many ticks ahead of the server.</summary>
    int ClientMinimumTicksAhead { get; }

    /// <summary>Kept for peers' configurations that carry it; nothing goes by it.</summary>
    float ClientTicksAheadRttFactor { get; }

    /// <summary>How fast a client that is too far ahead slows its clock down.</summary>
    float ClientTimeDilationFactor { get; }

    float ServerTimeScale { get; }

    /// <summary>How many clients a server has room for.</summary>
    int ServerMaxSupportedPlayers { get; }

    /// <summary>The longest snapshot message, in bytes.</summary>
    int ServerMaxSnapshotSize { get; }

    /// <summary>Whether to act out a bad line.</summary>
    bool UseSimulator { get; }

    int SimulatorPacketDelayMs { get; }

    int SimulatorPacketJitterMs { get; }

    int SimulatorPacketDropPercentage { get; }
}
