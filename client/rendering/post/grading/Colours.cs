using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Calculates with colours that are linear light.</summary>
internal static class Colours
{
    public static float Brightness(Vector3 colour) => Vector3.Dot(colour, new Vector3(0.2126f, 0.7152f, 0.0722f));

    /// <summary>From the screen's scale.</summary>
    public static float Linear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);

    public static Vector3 Each(Vector3 colour, Func<float, float> change) => new(change(colour.X), change(colour.Y), change(colour.Z));

    /// <summary>Both from 0 to 1; red has the hue 0, green a third.</summary>
    public static (float Hue, float Saturation) HueAndSaturation(Vector3 colour)
    {
        var most = MathF.Max(colour.X, MathF.Max(colour.Y, colour.Z));
        var range = most - MathF.Min(colour.X, MathF.Min(colour.Y, colour.Z));
        if (range < 1e-6f)
        {
            return (0, 0);
        }

        var sixths = most == colour.X ? (colour.Y - colour.Z) / range
            : most == colour.Y ? 2 + ((colour.Z - colour.X) / range)
            : 4 + ((colour.X - colour.Y) / range);
        return (((sixths / 6) + 1) % 1, range / most);
    }

    /// <summary>Towards green, by so many degrees.</summary>
    public static Vector3 TurnHue(Vector3 colour, float degrees) =>
        Vector3.Transform(colour, Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(Vector3.One), degrees * (MathF.PI / 180)));

    /// <summary>From 0 at the start to 1 at the end, without a corner.</summary>
    public static float Smooth(float start, float end, float value)
    {
        var share = Math.Clamp((value - start) / MathF.Max(end - start, 1e-5f), 0, 1);
        return share * share * (3 - (2 * share));
    }
}
