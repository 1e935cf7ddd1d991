using System.Reflection;
using System.Text;
using SkiaSharp;
using Zell.Engine.Canvas;

namespace Zell.Engine.Desktop;

/// <summary>The Inter family, read out of the package that carries it, so that no font file lies among the sources.</summary>
internal sealed class Fonts
{
    private static readonly Lazy<Fonts> Loaded = new(() => new Fonts(Path.Combine(AppContext.BaseDirectory, "fonts", "inter.package")));

    private readonly Dictionary<string, SKTypeface> faces = [];

    private Fonts(string package)
    {
        using var stream = Assembly.LoadFrom(package).GetManifestResourceStream("!AvaloniaResources")
            ?? throw new InvalidDataException($"There are no fonts in {package}.");
        using var reader = new BinaryReader(stream, Encoding.UTF8);
        var filesStart = sizeof(int) + reader.ReadInt32();   // the length of the index, then the index, then the files
        _ = reader.ReadInt32();                              // its version
        var index = new (string Path, int Offset, int Length)[reader.ReadInt32()];
        for (var i = 0; i < index.Length; i++)
        {
            index[i] = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
        }

        foreach (var (path, offset, length) in index)
        {
            if (path.EndsWith(".ttf", StringComparison.Ordinal))
            {
                stream.Position = filesStart + offset;
                using var data = SKData.CreateCopy(reader.ReadBytes(length));
                faces[Path.GetFileNameWithoutExtension(path)] = SKTypeface.FromData(data);
            }
        }
    }

    public static Fonts Shared => Loaded.Value;

    public SKTypeface Face(FontWeight weight) => weight switch
    {
        FontWeight.Medium => faces["Inter-Medium"],
        FontWeight.SemiBold => faces["Inter-SemiBold"],
        _ => faces["Inter-Bold"],   // the heaviest there is
    };
}
