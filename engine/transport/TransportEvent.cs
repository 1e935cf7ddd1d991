namespace Zell.Engine.Transport;

/// <summary>What has happened on a connection.</summary>
public enum TransportEvent
{
    None,
    Connect,
    Data,
    Disconnect,
}
