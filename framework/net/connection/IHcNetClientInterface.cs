using System.Net;

namespace Zell.Halcyon.Net;

public enum HcNetworkClientStatus
{
    None,
    Disconnected,
    Connecting,

    /// <summary>The line stands, and the server has yet to say whether the client may play.</summary>
    AwaitingAuth,
    Connected,
}

/// <summary>What others may know of a client's connection.</summary>
public interface IHcNetClientInterface
{
    HcNetworkClientStatus ClientStatus { get; }

    IPEndPoint? EndPoint { get; }

    /// <summary>How many ticks the client has computed beyond the newest that it knows from the server.</summary>
    uint PredictedTicksAheadOfServer { get; }

    /// <summary>How many it must, so that its inputs arrive in time.</summary>
    uint RequiredPredictionTicksAheadOfServer { get; }

    /// <summary>How fast the client's clock runs to keep that distance.</summary>
    float AdjustedTimeScale { get; }

    /// <summary>How many of the client's inputs the server has had to do without.</summary>
    int TotalMissedInputs { get; }

    float TicksAheadFactor { get; }

    float LossTicksAheadFactor { get; }

    /// <summary>The size in bytes of the latest input message.</summary>
    int GetInputSendSize();

    /// <summary>The size in bytes of the latest snapshot.</summary>
    int GetSnapshotRecvSize();

    HcNetSnapshotAckComponent GetClientAckData();
}
