using System.Buffers.Binary;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>
/// A probe and its answer: 12 bytes each, so that nobody can use the answering side to multiply traffic. An answer is never
/// answered, or two servers could keep each other busy for ever.
/// </summary>
public static class QosPacket
{
    public const int Size = 12;

    // "CKq?" and "CKq!", then the number of the probe, flow control and its units, and two bytes that stay 0.
    private const uint Question = 0x434B713F;
    private const uint Answer = 0x434B7121;

    public static void WriteQuestion(Span<byte> packet, uint number)
    {
        packet[..Size].Clear();
        BinaryPrimitives.WriteUInt32BigEndian(packet, Question);
        BinaryPrimitives.WriteUInt32BigEndian(packet[4..], number);
    }

    /// <summary>Makes the answer out of the question; false if it is none.</summary>
    public static bool TryAnswer(Span<byte> packet)
    {
        if (packet.Length != Size || BinaryPrimitives.ReadUInt32BigEndian(packet) != Question)
        {
            return false;
        }

        BinaryPrimitives.WriteUInt32BigEndian(packet, Answer);
        return true;
    }

    public static bool TryReadAnswer(ReadOnlySpan<byte> packet, out uint number, out int flowControl, out byte units)
    {
        (number, flowControl, units) = (0, 0, 0);
        if (packet.Length != Size || BinaryPrimitives.ReadUInt32BigEndian(packet) != Answer)
        {
            return false;
        }

        (number, flowControl, units) = (BinaryPrimitives.ReadUInt32BigEndian(packet[4..]), packet[8], packet[9]);
        return true;
    }
}
