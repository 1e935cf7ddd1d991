using System.Buffers.Binary;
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
    // How the library marks its datagrams: the first three kinds are messages, then come receipts.
    private const int KindBits = 0x1f;
    private const int Receipt = 3;
    private const int Merged = 13;

    /// <summary>The secret of whom the driver calls or answers right now. He has no line yet that would know it.</summary>
    internal ReadOnlyMemory<byte> Key { get; set; }

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        // The port of somebody who has left may be another's by now.
        var key = endPoint is NetPeer { ConnectionState: LiteNetLib.ConnectionState.Disconnected } ? default : KeyOf(endPoint);
        var isGood = length > Seal.Size && (key.IsEmpty || Seal.IsGood(key, data.AsSpan(0, length)));
        length = isGood && !IsBomb(data.AsSpan(0, length - Seal.Size)) ? length - Seal.Size : 0;
    }

    /// <summary>
    /// Whether a datagram joins anything but messages and receipts. The library never sends such a one, but would read hundreds of pings
    /// in it, and answer each.
    /// </summary>
    private static bool IsBomb(ReadOnlySpan<byte> datagram)
    {
        if ((datagram[0] & KindBits) == Merged)
        {
            for (var place = 1; place + 2 < datagram.Length; place += 2 + BinaryPrimitives.ReadUInt16LittleEndian(datagram[place..]))
            {
                if ((datagram[place + 2] & KindBits) > Receipt)
                {
                    return true;
                }
            }
        }

        return false;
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
