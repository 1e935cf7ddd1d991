using System.Buffers;

namespace Zell.Engine.Transport;

/// <summary>The bytes of a message in a lent array.</summary>
internal readonly record struct Message(byte[]? Bytes, int Length)
{
    internal ReadOnlySpan<byte> Span => Bytes.AsSpan(0, Length);

    internal static Message Of(ReadOnlySpan<byte> data)
    {
        var bytes = ArrayPool<byte>.Shared.Rent(data.Length);
        data.CopyTo(bytes);
        return new Message(bytes, data.Length);
    }

    internal void Return()
    {
        if (Bytes is not null)
        {
            ArrayPool<byte>.Shared.Return(Bytes);
        }
    }
}
