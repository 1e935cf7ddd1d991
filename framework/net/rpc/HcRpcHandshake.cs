using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>A client asks to play. Along with it goes what the game wants to know of the player.</summary>
public struct HcRpcAuthRequest : IHcRpcCommand
{
    public static bool HasData => true;

    public readonly void Serialize(ref BitWriter writer)
    {
    }

    public readonly void Deserialize(ref BitReader reader)
    {
    }
}

/// <summary>The server's answer, with what the game wants to tell the client.</summary>
public struct HcRpcAuthResponse : IHcRpcCommand
{
    /// <summary>The number of the client on all peers; 0 when it may not play.</summary>
    public int clientNetworkId;

    public bool Accepted { readonly get; set; }

    public static bool HasData => true;

    public readonly void Serialize(ref BitWriter writer)
    {
        writer.WriteByte(Accepted ? (byte)1 : (byte)0);
        writer.WriteByte((byte)clientNetworkId);
    }

    public void Deserialize(ref BitReader reader)
    {
        Accepted = reader.ReadByte() == 1;
        clientNetworkId = reader.ReadByte();
    }
}

/// <summary>The server tells a client of another player, with what the game knows of him.</summary>
public struct HcRpcClientConnected : IHcRpcCommand
{
    public int clientNetworkId;

    public static bool HasData => true;

    public readonly void Serialize(ref BitWriter writer) => writer.WriteByte((byte)clientNetworkId);

    public void Deserialize(ref BitReader reader) => clientNetworkId = reader.ReadByte();
}

/// <summary>The server tells that a player has left.</summary>
public struct HcRpcClientDisconnected : IHcRpcCommand
{
    public int clientNetworkId;

    public readonly void Serialize(ref BitWriter writer) => writer.WriteByte((byte)clientNetworkId);

    public void Deserialize(ref BitReader reader) => clientNetworkId = reader.ReadByte();
}
