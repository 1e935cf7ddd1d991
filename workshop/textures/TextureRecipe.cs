using Zell.Clankers.Rendering;
using Zell.Engine.Content;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Workshop;

/// <summary>How a texture is calculated. A file in content/textures names one of the classes here, and gives it its values.</summary>
internal abstract class TextureRecipe
{
    public abstract TextureData Make();

    public static byte[] Build(SourceFile file)
    {
        using var stream = new MemoryStream();
        try
        {
            new ObjectReader().Read<TextureRecipe>(file.Json).Make().Write(stream);
        }
        catch (InvalidDataException mistake)
        {
            throw file.Json.Error(mistake.Message, mistake);
        }

        return stream.ToArray();
    }

    /// <summary>Asks for each pixel what it is, from 0 to 1, by its middle in the picture.</summary>
    protected static TextureData Grey(int width, int height, Func<float, float, float> at, bool repeats = false)
    {
        var pixels = new byte[width * height];
        for (var i = 0; i < pixels.Length; i++)
        {
            pixels[i] = ToByte(at(((i % width) + 0.5f) / width, ((i / width) + 0.5f) / height));
        }

        return new TextureData(width, height, TextureFormat.R8, IsSmooth: true, repeats, pixels);
    }

    protected static byte ToByte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
