using System.Net;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

public enum HcNetworkServerStatus
{
    None,
    Listening,
}

/// <summary>What others may know of a server's connections.</summary>
public interface IHcNetServerInterface
{
    HcNetworkServerStatus ServerStatus { get; }

    /// <summary>How many clients play.</summary>
    int ConnectedClientCount { get; }

    /// <summary>How many players there are, those at the server itself included.</summary>
    int TotalPlayerCount { get; }

    IPEndPoint? EndPoint { get; }

    /// <summary>The entity of the connection with this id, or the null entity.</summary>
    Entity GetNetworkEntity(int networkId);

    /// <summary>The ids of all connections, whether their clients play or not.</summary>
    int[] GetAllNetworkIds();

    bool TryGetClientAckData(Entity connectionEntity, out HcNetSnapshotAckComponent ack);

    /// <summary>The ids of the players at the server itself.</summary>
    int[] GetLocalPlayerNetworkIds();

    /// <summary>The size in bytes of the latest snapshot that went to each client.</summary>
    int[] GetAllSnapshotSendSizes();
}
