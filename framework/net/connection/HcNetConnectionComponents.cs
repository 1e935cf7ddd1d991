using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// On the entity of a connection: the connection itself, or none once it is closed. A client has one such entity, a server one
/// for each client.
/// </summary>
public struct HcNetConnectionComponent : IComponent
{
    public Connection connection;

    /// <summary>Creates the entity of a new connection.</summary>
    internal static Entity CreateEntity(EntityManager entities, Connection connection)
    {
        var entity = entities.Create();
        entities.Add(entity, new HcNetConnectionComponent { connection = connection });
        entities.Add<HcNetSnapshotAckComponent>(entity);
        entities.AddBuffer<HcNetInPlayerInputBufferElement>(entity);
        entities.AddBuffer<HcNetInRpcBufferElement>(entity);
        entities.AddBuffer<HcNetOutRpcBufferElement>(entity);
        entities.AddBuffer<HcNetInSnapshotBufferElement>(entity);
        return entity;
    }
}

/// <summary>The number of the client at the far end of the wire, or on a client its own. The same on all peers.</summary>
public struct HcNetIdComponent : IComponent
{
    public int id;
}

/// <summary>Marks a connection whose client may play.</summary>
public struct HcNetAcceptedClientComponent : IComponent
{
    /// <summary>Whether the client has asked again whether it may.</summary>
    public bool hasAskedAgain;

    /// <summary>How long the client has acknowledged nothing of late, in seconds.</summary>
    public float silentSecs;
}

/// <summary>Asks for a connection to be closed.</summary>
public struct HcNetRequestDisconnectComponent : IComponent
{
    public HcNetDisconnectReason reason;
}

/// <summary>Marks a connection that is closed.</summary>
public struct HcNetDisconnectedComponent : IComponent
{
    public HcNetDisconnectReason reason;
}

public enum HcNetDisconnectReason : byte
{
    /// <summary>The other end said something that makes no sense.</summary>
    Unknown,

    /// <summary>The other end closed the connection.</summary>
    Requested,

    /// <summary>The server did not let the client in.</summary>
    AuthFailed,

    /// <summary>Nothing is heard of the other end any more, or nothing ever was.</summary>
    LostConnection,

    /// <summary>The server is of another version, or plays with other content.</summary>
    OtherVersion,

    /// <summary>The server expects certain players, and the client is none of them.</summary>
    NotInvited,
}

/// <summary>Inputs that have arrived from a client: one message after the other, each behind its length.</summary>
public struct HcNetInPlayerInputBufferElement : IBufferElement
{
    public byte data;
}

/// <summary>The snapshot that has arrived last, as it lies behind the message's header.</summary>
public struct HcNetInSnapshotBufferElement : IBufferElement
{
    public byte data;
}

/// <summary>Remote calls that have arrived.</summary>
public struct HcNetInRpcBufferElement : IBufferElement
{
    public byte data;
}

/// <summary>Remote calls that wait to be sent, each behind its length.</summary>
public struct HcNetOutRpcBufferElement : IBufferElement
{
    public byte data;
}
