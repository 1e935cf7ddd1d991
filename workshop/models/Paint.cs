using System.Globalization;
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>A colour with its surface, as the paint file has it.</summary>
internal sealed class Paint
{
    /// <summary>#RRGGBB, as on a screen.</summary>
    public string Colour { get; set; } = "#FFFFFF";

    /// <summary>0 is chalk, 1 is wet lacquer.</summary>
    public float Gloss { get; set; } = 0.3f;

    public float Metal { get; set; }

    /// <summary>How strongly it shines by itself, up to 8.</summary>
    public float Glow { get; set; }

    /// <summary>Whose colour takes the place of its own.</summary>
    public PaintRole Role { get; set; }

    /// <summary>The colour as three numbers from 0 to 1, or null if the text is none.</summary>
    public static Vector3? ParseColour(string text) =>
        text.Length == 7 && text[0] == '#' && int.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, null, out var rgb)
            ? new Vector3(rgb >> 16, (rgb >> 8) & 255, rgb & 255) / 255
            : null;

    /// <summary>The same colour in linear light, with which lamps are reckoned.</summary>
    public static Vector3 ToLinear(Vector3 colour)
    {
        return new Vector3(Linear(colour.X), Linear(colour.Y), Linear(colour.Z));

        static float Linear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
    }
}
