/*
 * Packs byte messages one after another into an entity's buffer, each behind a two-byte
 * little-endian length, so that TryRead can hand them back in the same order.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Keeps pieces of bytes apart in one buffer: each stands behind its length.</summary>
internal static class HcNetPieces
{
    internal static void Add<T>(Buffer<T> buffer, ReadOnlySpan<byte> piece) where T : struct
    {
        var place = MemoryMarshal.AsBytes(buffer.Append(sizeof(ushort) + piece.Length));
        BinaryPrimitives.WriteUInt16LittleEndian(place, (ushort)piece.Length);
        piece.CopyTo(place[sizeof(ushort)..]);
    }

    internal static bool TryRead(ref BitReader pieces, out ReadOnlySpan<byte> piece)
    {
        // An empty piece gives false just as the end does, so a loop over TryRead stops there.
        piece = pieces.IsAtEnd ? default : pieces.ReadBytes(pieces.ReadUShort());
        return !piece.IsEmpty;
    }
}
