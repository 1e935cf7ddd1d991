using System.Buffers.Binary;
using Zell.Engine.Maths;

namespace Zell.Clankers.Workshop;

/// <summary>The text form of identities: 00000000-0000-0000-0000-000000000000.</summary>
internal static class ContentGuid
{
    public static bool IsValid(string text) => Guid.TryParseExact(text, "D", out var guid) && guid != Guid.Empty;

    /// <summary>The same identity for the same key, on every machine.</summary>
    public static string FromKey(string key)
    {
        Span<byte> bytes = stackalloc byte[16];
        BinaryPrimitives.WriteUInt64BigEndian(bytes, Fnv.Hash64(key));
        BinaryPrimitives.WriteUInt64BigEndian(bytes[8..], Fnv.Hash64("guid of " + key));
        return new Guid(bytes, bigEndian: true).ToString();
    }
}
