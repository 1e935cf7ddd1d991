namespace Zell.Engine.Transport;

/// <summary>Names one connection of a <see cref="NetDriver"/>. The default value names none.</summary>
public readonly record struct Connection(int Id)
{
    public bool IsNone => Id == 0;
}

public enum ConnectionState
{
    Disconnected,
    Connecting,
    Connected,
}
