using System.Text;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Engine.Sound;

/// <summary>Sounds of one subject, rendered and ready to be mixed: 48,000 samples a second, one channel.</summary>
public sealed class SoundBank
{
    public IReadOnlyList<SoundGroup> Groups { get; init; } = [];

    public IReadOnlyList<Sound> Sounds { get; init; } = [];

    public IReadOnlyList<EngineSound> Engines { get; init; } = [];

    /// <summary>The tracks of a piece of music, which are started together.</summary>
    public IReadOnlyList<MusicTrack> Tracks { get; init; } = [];

    /// <summary>Where banks lie that were brought to this machine, in its data folder.</summary>
    public const string Folder = "sounds";

    /// <summary>The name that a bank has there.</summary>
    public static string FileNameOf(string key) => key[(key.IndexOf('/') + 1)..].Replace('/', '-') + ".bank";

    /// <summary>Lets the content system read banks.</summary>
    /// <param name="content">The content system.</param>
    /// <param name="delivered">The data folder to which they were brought; what isn't there is read where the content is.</param>
    public static void Register(ContentSystem content, DataFolder? delivered = null) => content.Register(file =>
    {
        var name = $"{Folder}/{FileNameOf(file.Location.PrimaryKey)}";
        if (delivered?.Has(name) == true)
        {
            try
            {
                return Read(delivered.PathOf(name));
            }
            catch (ContentException damage)
            {
                // The next start brings it anew.
                EngineLog.Warning(damage.Message);
                delivered.Delete(name);
            }
        }

        return Read(file.Path);
    });

    public void Write(Stream stream)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        WriteAll(writer, Groups, group =>
        {
            writer.Write(group.Name);
            writer.Write(group.Rank);
            writer.Write(group.Most);
            writer.Write(group.Near);
            writer.Write(group.Far);
            WriteAll(writer, [.. group.Hushes], hush =>
            {
                writer.Write(hush.Key);
                writer.Write(hush.Value);
            });
        });
        WriteAll(writer, Sounds, sound => Write(writer, sound));
        WriteAll(writer, Engines, engine =>
        {
            writer.Write(engine.Name);
            writer.Write(engine.Gears);
            WriteAll(writer, engine.Layers, layer =>
            {
                writer.Write(layer.Strokes);
                Write(writer, layer.Samples);
            });
        });
        WriteAll(writer, Tracks, track =>
        {
            writer.Write(track.From);
            writer.Write(track.Until);
            writer.Write(track.Pan);
            Write(writer, track.Sound);
        });
    }

    private static SoundBank Read(string path)
    {
        try
        {
            using var reader = new BinaryReader(File.OpenRead(path), Encoding.UTF8);
            var bank = Read(reader);
            return reader.BaseStream.Position == reader.BaseStream.Length ? bank : throw new InvalidDataException("Something follows its end.");
        }
        catch (Exception error) when (error is IOException or InvalidDataException or ArgumentException or OverflowException)
        {
            throw new ContentException($"{path}: This is no sound bank, or it is damaged.", error);
        }
    }

    private static SoundBank Read(BinaryReader reader) => new()
    {
        Groups = ReadAll(reader, () => new SoundGroup
        {
            Name = reader.ReadString(),
            Rank = reader.ReadInt32(),
            Most = reader.ReadInt32(),
            Near = reader.ReadSingle(),
            Far = reader.ReadSingle(),
            Hushes = ReadAll(reader, () => KeyValuePair.Create(reader.ReadString(), reader.ReadSingle())).ToDictionary(),
        }),
        Sounds = ReadAll(reader, () => ReadSound(reader)),
        Engines = ReadAll(reader, () => new EngineSound
        {
            Name = reader.ReadString(),
            Gears = reader.ReadInt32(),
            Layers = ReadAll(reader, () => new EngineLayer(reader.ReadInt32(), ReadSamples(reader))),
        }),
        Tracks = ReadAll(reader, () => new MusicTrack
        {
            From = reader.ReadSingle(),
            Until = reader.ReadSingle(),
            Pan = reader.ReadSingle(),
            Sound = ReadSound(reader),
        }),
    };

    private static void Write(BinaryWriter writer, Sound sound)
    {
        writer.Write(sound.Name);
        writer.Write(sound.Group);
        writer.Write(sound.IsLoop);
        WriteAll(writer, sound.Variants, samples => Write(writer, samples));
    }

    private static Sound ReadSound(BinaryReader reader) => new()
    {
        Name = reader.ReadString(),
        Group = reader.ReadString(),
        IsLoop = reader.ReadBoolean(),
        Variants = ReadAll(reader, () => ReadSamples(reader)),
    };

    private static void Write(BinaryWriter writer, short[] samples)
    {
        writer.Write(samples.Length);
        writer.Write(System.Runtime.InteropServices.MemoryMarshal.AsBytes<short>(samples));
    }

    private static short[] ReadSamples(BinaryReader reader)
    {
        var (count, stream) = (reader.ReadInt32(), reader.BaseStream);
        if (count > (stream.Length - stream.Position) / sizeof(short))
        {
            throw new EndOfStreamException();
        }

        var samples = GC.AllocateUninitializedArray<short>(count);
        stream.ReadExactly(System.Runtime.InteropServices.MemoryMarshal.AsBytes(samples.AsSpan()));
        return samples;
    }

    private static void WriteAll<T>(BinaryWriter writer, IReadOnlyCollection<T> items, Action<T> write)
    {
        writer.Write(items.Count);
        foreach (var item in items)
        {
            write(item);
        }
    }

    private static T[] ReadAll<T>(BinaryReader reader, Func<T> read)
    {
        var items = new List<T>();
        for (var count = reader.ReadInt32(); count > 0; count--)
        {
            items.Add(read());
        }

        return [.. items];
    }
}
