using System.Text.Json;
using System.Text.Json.Serialization;
using Zell.Engine.Content;
using Zell.Engine.Sound;

namespace Zell.Clankers.Workshop;

/// <summary>Renders the recipes of content/sounds, a bank for each file, and refuses what would sound wrong.</summary>
internal sealed class SoundBuilder
{
    internal const string GroupsKey = "sounds/groups";
    private const string MaterialsKey = "sounds/materials";
    private const string EnginesKey = "sounds/engines";
    private const string MusicFolder = "sounds/music/";

    /// <summary>In LUFS beside what the group asks for.</summary>
    private const double MostOff = 0.5;

    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    private readonly Dictionary<string, SoundGroupRecipe> groups = [];
    private readonly Synth synth;

    internal SoundBuilder(IEnumerable<SourceFile> files)
    {
        var materials = new Dictionary<string, SoundMaterial>();
        foreach (var file in files.Where(file => file.Key is GroupsKey or MaterialsKey))
        {
            Shared.Add(file.Bytes);
            file.Try(() =>
            {
                if (file.Key == GroupsKey)
                {
                    foreach (var (name, group) in Read<Dictionary<string, SoundGroupRecipe>>(file))
                    {
                        groups.Add(name, group);
                    }
                }
                else
                {
                    materials = Read<Dictionary<string, SoundMaterial>>(file);
                }
            });
        }

        synth = new Synth(materials);
    }

    /// <summary>What every bank is made from besides its own file.</summary>
    internal List<byte[]> Shared { get; } = [];

    internal static bool IsPart(SourceFile file) => file.Key == MaterialsKey;

    internal byte[] Build(SourceFile file)
    {
        using var stream = new MemoryStream();
        try
        {
            Make(file).Write(stream);
        }
        catch (AggregateException mistakes)
        {
            // Several are rendered at a time; the first mistake will do.
            var mistake = mistakes.Flatten().InnerExceptions[0];
            throw mistake as ContentException ?? file.Json.Error(mistake.Message, mistake);
        }
        catch (Exception mistake) when (mistake is InvalidDataException or KeyNotFoundException or IndexOutOfRangeException or FormatException)
        {
            throw file.Json.Error(mistake.Message, mistake);
        }

        return stream.ToArray();
    }

    internal static bool IsMusic(string key) => key.StartsWith(MusicFolder, StringComparison.Ordinal);

    private SoundBank Make(SourceFile file)
    {
        var subject = Path.GetFileName(file.Key);
        if (file.Key == GroupsKey)
        {
            return new SoundBank { Groups = [.. groups.Select(group => Make(group.Key, group.Value))] };
        }

        if (file.Key == EnginesKey)
        {
            var maker = new EngineMaker(synth);
            var recipes = Read<Dictionary<string, EngineRecipe>>(file);
            return new SoundBank { Engines = [.. recipes.AsParallel().AsOrdered().Select(engine => maker.Make(engine.Key, engine.Value, groups["engine"].Loud))] };
        }

        if (file.Key.StartsWith(MusicFolder, StringComparison.Ordinal))
        {
            var piece = Read<MusicRecipe>(file);
            return new SoundBank { Tracks = [.. piece.Tracks.AsParallel().AsOrdered().Select(track => Make(subject, piece, track.Key, track.Value))] };
        }

        var sounds = Read<Dictionary<string, SoundRecipe>>(file);
        return new SoundBank
        {
            Sounds = [.. sounds.AsParallel().AsOrdered().Select(sound => Make(file.Json[sound.Key], $"{subject}.{sound.Key}", sound.Value))],
        };
    }

    private static SoundGroup Make(string name, SoundGroupRecipe recipe) => new()
    {
        Name = name,
        Rank = recipe.Rank,
        Most = recipe.Most,
        Near = recipe.Near,
        Far = recipe.Far,
        Hushes = recipe.Hush.ToDictionary(hush => hush.Key, hush => (float)Pitch.Gain(hush.Value)),
    };

    private MusicTrack Make(string piece, MusicRecipe recipe, string name, TrackRecipe track)
    {
        var samples = new MusicMaker(synth).Make($"{piece}.{name}", recipe, track);
        var gain = Pitch.Gain(groups["music"].Loud + track.Trim - Loudness.Loudest(samples, isLoop: true));
        return new MusicTrack
        {
            From = (float)track.From,
            Until = (float)track.Until,
            Pan = (float)track.Pan,
            Sound = new Sound { Name = $"{piece}.{name}", Group = "music", IsLoop = true, Variants = [SoundFilters.Pack(samples, gain)] },
        };
    }

    private Sound Make(JsonValue place, string name, SoundRecipe recipe)
    {
        var isLoop = recipe.Loop > 0;
        var wanted = (groups.GetValueOrDefault(recipe.Group) ?? throw place.Error($"There is no group '{recipe.Group}'.")).Loud + recipe.Trim;
        var variants = Enumerable.Range(0, recipe.Rise?.Split(' ').Length ?? recipe.Variants).Select(variant =>
        {
            var samples = Render(place, name, recipe, variant);
            var packed = SoundFilters.Pack(samples, Pitch.Gain(wanted - Loudness.Loudest(samples, isLoop)));
            if (SoundCheck.Complain(packed, isLoop, wanted, MostOff) is { } complaint)
            {
                throw place.Error($"'{name}' {complaint}");
            }

            return packed;
        });
        return new Sound { Name = name, Group = recipe.Group, IsLoop = isLoop, Variants = [.. variants] };
    }

    private float[] Render(JsonValue place, string name, SoundRecipe recipe, int variant)
    {
        try
        {
            return synth.Render(name, recipe, variant);
        }
        catch (Exception mistake) when (mistake is InvalidDataException or KeyNotFoundException or IndexOutOfRangeException or FormatException)
        {
            throw place.Error($"'{name}': {mistake.Message}", mistake);
        }
    }

    private static T Read<T>(SourceFile file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(file.Bytes, Options)!;
        }
        catch (JsonException mistake)
        {
            throw new ContentException(file.Path, (int)(mistake.LineNumber ?? 0) + 1, 1, mistake.Message, mistake);
        }
    }
}
