using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>All paints by name, packed as vertices carry them.</summary>
internal sealed class Palette(IReadOnlyDictionary<string, Paint> paints, ContentException? fault)
{
    /// <summary>A mistake for which paints may be missing.</summary>
    public ContentException? Fault => fault;

    /// <summary>A paint's colour, its highest byte free for the baked shade, and its surface; nothing if there is no such paint.</summary>
    public (uint Colour, uint Surface)? Find(string name)
    {
        var paint = name.StartsWith('#') ? new Paint { Colour = name } : paints.GetValueOrDefault(name);
        return paint is null || Paint.ParseColour(paint.Colour) is not { } colour
            ? null
            : (Packing.Unsigned(colour), Packing.Unsigned(new Vector3(paint.Gloss, paint.Metal, paint.Glow / 8)) | (uint)paint.Role << 24);
    }
}

/// <summary>Numbers as bytes, the first in the lowest.</summary>
internal static class Packing
{
    /// <summary>0 to 1 becomes 0 to 255.</summary>
    public static uint Unsigned(Vector3 value) => Unsigned(value.X) | Unsigned(value.Y) << 8 | Unsigned(value.Z) << 16;

    public static uint Unsigned(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);

    /// <summary>-1 to 1 becomes -127 to 127.</summary>
    public static uint Signed(Vector3 value)
    {
        return Byte(value.X) | Byte(value.Y) << 8 | Byte(value.Z) << 16;

        static uint Byte(float part) => (byte)(sbyte)MathF.Round(part * 127);
    }
}
