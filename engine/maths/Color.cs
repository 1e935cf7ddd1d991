/*
 * Holds a colour as four floats and converts it to and from a packed number with alpha in the top
 * byte. The JSON converter goes through that packed form both ways, so a colour that has been
 * written keeps only 8 bits per part.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Engine.Maths;

/// <summary>
/// A colour as screens show it, each part from 0 to 1. In JSON it is a text such as "#FF7A2F", with two more digits for alpha.
/// </summary>
[JsonConverter(typeof(ColorConverter))]
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>From red, green and blue, two hexadecimal digits each: <c>Color.Hex(0xFF7A2F)</c>.</summary>
    public static Color Hex(uint rgb) => FromArgb(0xFF000000 | rgb);

    public static Color FromArgb(uint argb) =>
        new((argb >> 16 & 255) / 255f, (argb >> 8 & 255) / 255f, (argb & 255) / 255f, (argb >> 24) / 255f);

    /// <summary>
    /// The position isn't clamped: outside 0 to 1 the result runs on past either colour.
    /// </summary>
    public static Color Lerp(Color from, Color to, float t) => new(
        from.R + ((to.R - from.R) * t), from.G + ((to.G - from.G) * t), from.B + ((to.B - from.B) * t), from.A + ((to.A - from.A) * t));

    public uint ToArgb() => Byte(A) << 24 | Byte(R) << 16 | Byte(G) << 8 | Byte(B);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// Adding 0.5 before the cast, which cuts off, rounds to the nearest step: 0.5 gives 128. The
    /// clamp keeps a part from spilling into its neighbours' bits.
    /// </summary>
    private static uint Byte(float part) => (uint)(Scalar.Clamp(part, 0, 1) * 255 + 0.5f);

    private sealed class ColorConverter : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            // Other tokens become an empty text, which fails the check below and ends in the same
            // exception.
            var text = reader.TokenType == JsonTokenType.String ? reader.GetString()! : "";
            var isColor = text is ['#', ..] && text.Length is 7 or 9;
            if (isColor && uint.TryParse(text.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgba))
            {
                // Text has alpha last, the packed number has it first: FF7A2F80 turns into
                // 80FF7A2F.
                return text.Length == 7 ? Hex(rgba) : FromArgb(rgba >> 8 | rgba << 24);
            }

            throw new JsonException("A colour is a text like \"#FF7A2F\".");
        }

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options)
        {
            var argb = value.ToArgb();
            writer.WriteStringValue(argb >> 24 == 255 ? $"#{argb & 0xFFFFFF:X6}" : $"#{argb << 8 | argb >> 24:X8}");
        }
    }
}
