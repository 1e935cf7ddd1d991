using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The state that makes a session a client's.</summary>
public interface IHcNetClientSession
{
    /// <summary>The connection; none until its systems are there.</summary>
    IHcNetClientInterface? Client { get; }
}

/// <summary>The state that makes a session a server's.</summary>
public interface IHcNetServerSession
{
    /// <summary>The connections; none until their systems are there.</summary>
    IHcNetServerInterface? Server { get; }

    IHcNetEntitySerializer Serializer { get; }
}

/// <summary>Registers remote calls of the game's own and brings in the systems that deal with them.</summary>
public delegate void RegisterCustomRpcsFunc(HcNetRpcSystem rpcs, IHcWorldModifyContext context);
