using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>
/// A table that gives each colour of the screen another one: squares side by side, red to the right, green upwards, blue from square
/// to square. Reading it costs the same however much was done to the colours.
/// </summary>
public static class GradeTable
{
    /// <summary>Steps of each colour, in all tables of the content.</summary>
    public const int Size = 32;

    public static TextureData Make(IEnumerable<GradingComponent> components, int size = Size)
    {
        GradingComponent[] steps = [.. components];
        return Make(screen =>
        {
            var light = screen * screen;
            foreach (var step in steps)
            {
                light = step.Grade(light);
            }

            return Vector3.SquareRoot(Vector3.Clamp(light, Vector3.Zero, Vector3.One));
        }, size);
    }

    /// <summary>Calculates the new colour of each old one; both as the screen shows them, 0 to 1.</summary>
    public static TextureData Make(Func<Vector3, Vector3> grade, int size = Size)
    {
        var pixels = new byte[size * size * size * 4];
        for (var i = 0; i < size * size * size; i++)
        {
            var (x, green) = (i % (size * size), i / (size * size));
            var colour = grade(new Vector3(x % size, green, x / size) / (size - 1)) * 255;
            var at = i * 4;
            (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) =
                ((byte)MathF.Round(colour.X), (byte)MathF.Round(colour.Y), (byte)MathF.Round(colour.Z), 255);
        }

        return new TextureData(size * size, size, TextureFormat.Rgba8, IsSmooth: true, Repeats: false, pixels);
    }

    /// <summary>The new colour of an old one, between the steps too.</summary>
    public static Vector3 Read(TextureData table, Vector3 colour)
    {
        var size = table.Height;
        var at = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * (size - 1);
        var sum = Vector3.Zero;
        for (var corner = 0; corner < 8; corner++)
        {
            int red = Step(at.X, corner & 1), green = Step(at.Y, corner >> 1 & 1), blue = Step(at.Z, corner >> 2);
            var share = (1 - MathF.Abs(at.X - red)) * (1 - MathF.Abs(at.Y - green)) * (1 - MathF.Abs(at.Z - blue));
            var pixel = ((green * size * size) + (blue * size) + red) * 4;
            sum += new Vector3(table.Pixels[pixel], table.Pixels[pixel + 1], table.Pixels[pixel + 2]) * MathF.Max(share, 0);
        }

        return sum / 255;

        int Step(float value, int next) => (int)value + (next == 1 && value < size - 1 ? next : 0);
    }
}
