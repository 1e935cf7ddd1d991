/*
 * Holds a texture's size, format, sampling flags and raw pixels, and moves them to and from a
 * plain binary form. Write and Read must keep the same field order, since nothing in the stream
 * names the fields or gives the pixel count. Register hooks Read into the content system and turns
 * its failures into ContentException, which TextureStore catches.
 */
using Zell.Engine.Content;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>A picture for shaders. The content build makes it from a recipe.</summary>
/// <param name="Pixels">Row by row from the bottom, four bytes a pixel; one where the format is <see cref="TextureFormat.R8"/>.</param>
public sealed record TextureData(int Width, int Height, TextureFormat Format, bool IsSmooth, bool Repeats, byte[] Pixels)
{
    private const int PixelsOfAll = 1 << 24;

    /// <summary>Lets the content system read textures.</summary>
    public static void Register(ContentSystem content) => content.Register(file =>
    {
        try
        {
            return Read(new MemoryStream(file.ReadBytes()));
        }
        catch (Exception error) when (error is IOException or InvalidDataException)
        {
            throw new ContentException($"{file.Path}: This is no texture, or it ends too early.", error);
        }
    });

    public void Write(Stream stream)
    {
        using var writer = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(Width);
        writer.Write(Height);
        writer.Write(Format == TextureFormat.R8);
        writer.Write(IsSmooth);
        writer.Write(Repeats);
        writer.Write(Pixels);
    }

    public static TextureData Read(Stream stream)
    {
        using var reader = new BinaryReader(stream);
        var (width, height) = (reader.ReadInt32(), reader.ReadInt32());
        var (isGrey, isSmooth, repeats) = (reader.ReadBoolean(), reader.ReadBoolean(), reader.ReadBoolean());
        // The product is taken as a long because 65536 x 65536 would wrap to 0 as an int and pass.
        // The limit of 16,777,216 pixels also keeps the byte count below within an int.
        if (width <= 0 || height <= 0 || (long)width * height > PixelsOfAll)
        {
            throw new InvalidDataException($"Nothing is {width} x {height} pixels large.");
        }

        var pixels = new byte[width * height * (isGrey ? 1 : 4)];
        // A short stream throws EndOfStreamException, an IOException, so Register reports it too.
        reader.BaseStream.ReadExactly(pixels);
        return new TextureData(width, height, isGrey ? TextureFormat.R8 : TextureFormat.Rgba8, isSmooth, repeats, pixels);
    }
}
