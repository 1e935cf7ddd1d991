using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text.Json;
using Zell.Engine.Content;
using Zell.Engine.Desktop;
using Zell.Engine.Maths;

namespace Zell.Clankers.Rendering;

/// <summary>
/// The file form of models. After the eight bytes "CLKMODEL" stand the version and the length of a JSON text, as 32-bit numbers
/// with the low byte first; then the text, which has all but the meshes' arrays; then mesh by mesh its vertices and its indices,
/// as they lie in memory.
/// </summary>
public static class ModelFile
{
    /// <summary>Whoever changes the form counts it up, and the build makes all models anew.</summary>
    public const int Version = 2;

    private const int PrefaceSize = 16;

    private static readonly JsonSerializerOptions Json = CreateOptions();

    private static ReadOnlySpan<byte> Mark => "CLKMODEL"u8;

    /// <summary>Lets the content system read models, textures, and the pictures of the interface.</summary>
    public static void Register(ContentSystem content)
    {
        content.Register(Read);
        TextureData.Register(content);
        content.Register(static file => PictureFile.Read(file));
    }

    public static void Write(Stream stream, ModelData model)
    {
        var meshes = model.Meshes.Select(mesh =>
            new MeshEntry(mesh.Key, mesh.Value.Vertices.Length, mesh.Value.Indices.Length, mesh.Value.Chunks));
        var header = new Header([.. meshes], model with { Meshes = new Dictionary<string, MeshData>() });
        var text = JsonSerializer.SerializeToUtf8Bytes(header, Json);

        Span<byte> preface = stackalloc byte[PrefaceSize];
        Mark.CopyTo(preface);
        BinaryPrimitives.WriteInt32LittleEndian(preface[8..], Version);
        BinaryPrimitives.WriteInt32LittleEndian(preface[12..], text.Length);
        stream.Write(preface);
        stream.Write(text);
        foreach (var mesh in model.Meshes.Values)
        {
            stream.Write(MemoryMarshal.AsBytes(mesh.Vertices.AsSpan()));
            stream.Write(MemoryMarshal.AsBytes(mesh.Indices.AsSpan()));
        }
    }

    /// <exception cref="InvalidDataException">The bytes are no model, or end too early.</exception>
    public static ModelData Read(ReadOnlySpan<byte> file)
    {
        if (file.Length < PrefaceSize || !file.StartsWith(Mark))
        {
            throw new InvalidDataException("This is no model file.");
        }

        if (BinaryPrimitives.ReadInt32LittleEndian(file[8..]) is var version && version != Version)
        {
            throw new InvalidDataException($"The model file has version {version}, but {Version} is expected: build the content again.");
        }

        var rest = file[PrefaceSize..];
        var header = ReadHeader(Take<byte>(ref rest, BinaryPrimitives.ReadInt32LittleEndian(file[12..])));
        var meshes = new Dictionary<string, MeshData>();
        foreach (var entry in header.Meshes)
        {
            var vertices = Take<MeshVertex>(ref rest, entry.Vertices).ToArray();
            meshes[entry.Name] = new MeshData(vertices, Take<int>(ref rest, entry.Indices).ToArray(), entry.Chunks);
        }

        return header.Model with { Meshes = meshes };
    }

    private static ModelData Read(ContentFile file)
    {
        try
        {
            return Read(file.ReadBytes());
        }
        catch (Exception error) when (error is InvalidDataException or ArgumentException or OverflowException)
        {
            throw new ContentException($"{file.Path}: {error.Message}", error);
        }
    }

    private static Header ReadHeader(ReadOnlySpan<byte> text)
    {
        try
        {
            return JsonSerializer.Deserialize<Header>(text, Json)!;
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"The model file is damaged: {error.Message}", error);
        }
    }

    private static ReadOnlySpan<T> Take<T>(ref ReadOnlySpan<byte> rest, int count) where T : unmanaged
    {
        var length = (long)count * Marshal.SizeOf<T>();
        if (length < 0 || length > rest.Length)
        {
            throw new InvalidDataException("The model file ends too early.");
        }

        var taken = rest[..(int)length];
        rest = rest[(int)length..];
        return MemoryMarshal.Cast<byte, T>(taken);
    }

    private static JsonSerializerOptions CreateOptions()
    {
        var options = new JsonSerializerOptions(JsonSerializerDefaults.Web);
        foreach (var converter in MathsJson.Converters)
        {
            options.Converters.Add(converter);
        }

        return options;
    }

    private sealed record Header(MeshEntry[] Meshes, ModelData Model);

    private sealed record MeshEntry(string Name, int Vertices, int Indices, MeshChunk[] Chunks);
}
