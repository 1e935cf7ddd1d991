using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>What a message is: its first byte.</summary>
public enum HcNetProtocol : byte
{
    PlayerInput,
    Snapshot,
    Heartbeat,
    Rpc,
}

/// <summary>The beginning of all messages but remote calls: what they are, and two times that tell how long the way is.</summary>
internal static class HcNetMessageHeader
{
    /// <summary>The bytes of the two times.</summary>
    internal const int TimesSize = 8;

    internal static void Write(ref BitWriter writer, HcNetProtocol protocol, in HcNetSnapshotAckComponent ack, uint localTime)
    {
        writer.WriteByte((byte)protocol);
        writer.WriteUInt(localTime);
        writer.WriteUInt(ack.ReturnTime(localTime));
    }

    /// <summary>Reads the two times behind the protocol. The caller has made sure that they are there.</summary>
    /// <returns>False when something newer has been heard since: the message was overtaken, or somebody sends it again.</returns>
    internal static bool ReadTimes(ref BitReader reader, ref HcNetSnapshotAckComponent ack, uint localTime)
    {
        var remoteTime = reader.ReadUInt();
        var returnTime = reader.ReadUInt();
        ack.UpdateRemoteTime(remoteTime, returnTime, localTime);
        return unchecked((int)(remoteTime - ack.LastReceivedRemoteTime)) >= 0;
    }
}
