using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Zell.Engine.Transport;

/// <summary>
/// Seals every datagram, also those that the library sends of itself: one of them would be enough to end a connection. The first call and
/// its answer have room for a seal as well, but none yet.
/// </summary>
internal sealed class SealLayer() : PacketLayerBase(Seal.Size)
{
    /// <summary>The secret of whom the driver calls or answers right now. He has no line yet that would know it.</summary>
    internal ReadOnlyMemory<byte> Key { get; set; }

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        // The port of somebody who has left may be another's by now.
        var key = endPoint is NetPeer { ConnectionState: LiteNetLib.ConnectionState.Disconnected } ? default : KeyOf(endPoint);
        var isGood = length > Seal.Size && (key.IsEmpty || Seal.IsGood(key, data.AsSpan(0, length)));
        length = isGood ? length - Seal.Size : 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        length += Seal.Size;
        var datagram = data.AsSpan(offset, length);
        var key = KeyOf(endPoint);
        if (key.IsEmpty)
        {
            datagram[^Seal.Size..].Clear();
        }
        else
        {
            Seal.Put(key, datagram);
        }
    }

    private ReadOnlySpan<byte> KeyOf(IPEndPoint endPoint) => (endPoint is NetPeer { Tag: Line line } ? line.Key : Key).Span;
}
