global using HcNetBitFlags16 = Zell.Halcyon.Net.HcNetBitFlags<ushort>;
global using HcNetBitFlags32 = Zell.Halcyon.Net.HcNetBitFlags<uint>;
global using HcNetBitFlags64 = Zell.Halcyon.Net.HcNetBitFlags<ulong>;
global using HcNetBitFlags8 = Zell.Halcyon.Net.HcNetBitFlags<byte>;

using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>A set of as many flags as the number behind it has bits. Flag k is the bit of value 2^k.</summary>
public struct HcNetBitFlags<TData>(TData data) where TData : unmanaged, IBinaryInteger<TData>, IUnsignedNumber<TData>
{
    public TData Data { get; set; } = data;

    public static int BitCount => Unsafe.SizeOf<TData>() * 8;

    public bool this[int bitIndex]
    {
        readonly get => (Data & (TData.One << bitIndex)) != TData.Zero;
        set => Data = value ? Data | (TData.One << bitIndex) : Data & ~(TData.One << bitIndex);
    }

    public void SetAll(bool value) => Data = value ? ~TData.Zero : TData.Zero;

    /// <summary>Writes the flags as whole bytes, the lowest first.</summary>
    public readonly void Serialize(ref BitWriter writer)
    {
        var bits = ulong.CreateTruncating(Data);
        for (var shift = 0; shift < BitCount; shift += 8)
        {
            writer.WriteByte((byte)(bits >> shift));
        }
    }

    public void Deserialize(ref BitReader reader)
    {
        var bits = 0UL;
        for (var shift = 0; shift < BitCount; shift += 8)
        {
            bits |= (ulong)reader.ReadByte() << shift;
        }

        Data = TData.CreateTruncating(bits);
    }

    /// <summary>Writes the flags as packed numbers of 32 bits at most, the lowest first.</summary>
    public readonly void SerializePacked(ref BitWriter writer)
    {
        var bits = ulong.CreateTruncating(Data);
        for (var shift = 0; shift < BitCount; shift += 32)
        {
            writer.WritePackedUInt((uint)(bits >> shift));
        }
    }

    public void DeserializePacked(ref BitReader reader)
    {
        var bits = 0UL;
        for (var shift = 0; shift < BitCount; shift += 32)
        {
            bits |= (ulong)reader.ReadPackedUInt() << shift;
        }

        Data = TData.CreateTruncating(bits);
    }

    /// <summary>All flags as binary digits, the highest first.</summary>
    public override readonly string ToString() => Data.ToString("b" + BitCount, CultureInfo.InvariantCulture);
}
