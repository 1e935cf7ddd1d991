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

    private readonly Dictionary<string, SoundGroupRecipe> groups = [];
    private readonly Dictionary<string, SoundMaterial> materials = [];
    private readonly FaultyFiles faulty;
    private readonly ObjectReader reader;

    internal SoundBuilder(IEnumerable<SourceFile> files, FaultyFiles faulty)
    {
        this.faulty = faulty;
        reader = new ObjectReader((_, name) => materials.GetValueOrDefault(name.AsText()) ?? throw faulty.Find(MaterialsKey)
            ?? name.Error($"There is no material '{name.AsText()}'. There are {string.Join(", ", materials.Keys)}."));
        foreach (var file in files.Where(file => file.Key is GroupsKey or MaterialsKey))
        {
            Shared.Add(file.Bytes);
            foreach (var (name, json) in file.Json.Members)
            {
                file.Try(() =>
                {
                    if (file.Key == GroupsKey)
                    {
                        groups.Add(name, reader.Read<SoundGroupRecipe>(json));
                    }
                    else
                    {
                        materials.Add(name, reader.Read<SoundMaterial>(json));
                    }
                });
            }
        }
    }

    /// <summary>What every bank is made from besides its own file.</summary>
    internal List<byte[]> Shared { get; } = [];

    internal static bool IsPart(SourceFile file) => file.Key == MaterialsKey;

    internal static bool IsMusic(string key) => key.StartsWith(MusicFolder, StringComparison.Ordinal);

    /// <exception cref="ContentException">There are mistakes in the file, or in one that all sounds need.</exception>
    internal byte[] Build(SourceFile file)
    {
        using var stream = new MemoryStream();
        Make(file).Write(stream);
        return stream.ToArray();
    }

    private SoundBank Make(SourceFile file)
    {
        var subject = Path.GetFileName(file.Key);
        if (file.Key == GroupsKey)
        {
            return new SoundBank { Groups = [.. groups.Select(group => Make(group.Key, group.Value))] };
        }

        if (file.Key == EnginesKey)
        {
            return new SoundBank
            {
                Engines = Each(file.Json, (name, json) => EngineMaker.Make(name, reader.Read<EngineRecipe>(json), LoudnessOf("engine", json))),
            };
        }

        if (IsMusic(file.Key))
        {
            var piece = reader.Read<MusicRecipe>(file.Json);
            return new SoundBank
            {
                Tracks = Each(file.Json["tracks"], (name, json) => Make(json, $"{subject}.{name}", piece, piece.Tracks[name])),
            };
        }

        return new SoundBank { Sounds = Each(file.Json, (name, json) => Make(json, $"{subject}.{name}", reader.Read<SoundRecipe>(json))) };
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

    /// <summary>Makes several things at a time, and tells what is wrong with each.</summary>
    private static T[] Each<T>(JsonValue recipes, Func<string, JsonValue, T> make)
    {
        if (!recipes.IsObject)
        {
            throw recipes.Error("Recipes are expected, each with a name.");
        }

        var (made, mistakes) = (new T[recipes.Members.Count], new Mistakes());
        Parallel.For(0, made.Length, place => mistakes.Try(() =>
        {
            var (name, json) = recipes.Members[place];
            try
            {
                made[place] = make(name, json);
            }
            catch (IndexOutOfRangeException mistake)
            {
                throw json.Error($"'{name}' has a list with too few numbers.", mistake);
            }
            catch (Exception mistake) when (mistake is not ContentException)
            {
                // Whatever fails here, a number of the recipe is to blame: a tempo of 0, an endless loop.
                throw json.Error($"'{name}': {mistake.Message}", mistake);
            }
        }));
        mistakes.Throw();
        return made;
    }

    /// <summary>How loud a group is. Nothing should be rendered while groups or materials are faulty.</summary>
    private double LoudnessOf(string group, JsonValue place) => (faulty.Find(GroupsKey) ?? faulty.Find(MaterialsKey)) is { } fault
        ? throw fault
        : groups.GetValueOrDefault(group)?.Loud
            ?? throw place.Error($"There is no group '{group}'. There are {string.Join(", ", groups.Keys)}.");

    private MusicTrack Make(JsonValue json, string name, MusicRecipe piece, TrackRecipe track)
    {
        TrackCheck.Check(json, track);
        var wanted = LoudnessOf("music", json) + track.Trim;
        var samples = MusicMaker.Make(name, piece, track);
        var gain = Pitch.Gain(wanted - Loudness.Loudest(samples, isLoop: true));
        return new MusicTrack
        {
            From = (float)track.From,
            Until = (float)track.Until,
            Pan = (float)track.Pan,
            Sound = new Sound { Name = name, Group = "music", IsLoop = true, Variants = [SoundFilters.Pack(samples, gain)] },
        };
    }

    private Sound Make(JsonValue json, string name, SoundRecipe recipe)
    {
        var isLoop = recipe.Loop > 0;
        var wanted = LoudnessOf(recipe.Group, json.Find("group") ?? json) + recipe.Trim;
        var variants = Enumerable.Range(0, recipe.Rise?.Split(' ').Length ?? recipe.Variants).Select(variant =>
        {
            var samples = Synth.Render(name, recipe, variant);
            var packed = SoundFilters.Pack(samples, Pitch.Gain(wanted - Loudness.Loudest(samples, isLoop)));
            if (SoundCheck.Complain(packed, isLoop, wanted, MostOff) is { } complaint)
            {
                throw json.Error($"'{name}' {complaint}");
            }

            return packed;
        });
        return new Sound { Name = name, Group = recipe.Group, IsLoop = isLoop, Variants = [.. variants] };
    }
}
