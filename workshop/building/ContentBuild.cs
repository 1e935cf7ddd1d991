using System.Collections.Concurrent;
using System.Security.Cryptography;
using Orvane.Flow;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Navigation;
using Zell.Engine.Sound;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Makes what the game loads out of the content folder. First come the files that stand for themselves: meshes, and texts that the
/// game reads as they are. Then the engine loads those, as the game will, and the entities are made that refer to them.
/// </summary>
internal sealed class ContentBuild
{
    /// <summary>No content: the build puts it into the program's file.</summary>
    private const string IconName = "clankers.ico";

    /// <summary>Finder, Explorer and editors leave files of their own, hidden ones and copies like box.json~ and box.json.orig.</summary>
    private static readonly EnumerationOptions WhatPeopleSee = new() { RecurseSubdirectories = true, IgnoreInaccessible = false };

    private static readonly string Workshop = $", {typeof(ContentBuild).Assembly.GetName().Name}";

    private readonly SourceFile[] files;
    private readonly SourceFile[] readable;
    private readonly FaultyFiles faulty;
    private readonly OutputFolder output;
    private readonly ModelShelf models;
    private readonly SoundBuilder sounds;
    private readonly Dictionary<string, EntityTemplate> templates = [];
    private readonly Dictionary<SourceFile, LevelSource> levels = [];
    private readonly ConcurrentBag<CatalogEntry> entries = [];

    private ContentBuild(string folder, OutputFolder output)
    {
        this.output = output;
        SourceFile[] written = [.. Directory.EnumerateFiles(folder, "*", WhatPeopleSee)
            .Where(path => !path.EndsWith('~') && !Path.GetFileName(path).Contains(".json."))
            .Select(path => new SourceFile(path, Path.GetRelativePath(folder, path).Replace('\\', '/')))];
        Each(written, file => file.ReadIdentity());
        SourceFile[] further = [.. written.SelectMany(file => file.FurtherLevels())];
        Each(further, file => file.ReadIdentity());
        files = [.. written.Concat(further).OrderBy(file => file.Name, StringComparer.Ordinal)];
        faulty = new FaultyFiles(files, key => entries.Any(entry => entry.Key == key || entry.Guid == key));
        RefuseUnknownTypes();
        RefuseEqual(file => file.Key, "key");
        RefuseEqual(file => file.Guid, "GUID");
        RefuseEqual(file => (file.Kind, file.TypeName, file.ShortHash), "short hash of its GUID");
        var shorthands = new Shorthands(files.DistinctBy(file => file.Key).ToDictionary(file => file.Key, file => file.Guid), faulty);
        Each(files, file => file.WriteOut(shorthands));
        readable = [.. files.Where(file => file.Mistakes.Count == 0)];
        var links = new FlowLinks(files);
        foreach (var file in readable.Where(file => file.TypeName == nameof(StateDescription)))
        {
            file.Try(() => links.WriteOut(file));
        }

        models = new ModelShelf(readable, faulty);
        sounds = new SoundBuilder(readable, faulty);
        foreach (var file in readable.Where(file => file.Kind == SourceKind.Template))
        {
            templates.Add(file.Key, new EntityTemplate(file));
        }

        foreach (var file in readable.Where(file => file.Kind == SourceKind.Level))
        {
            file.Try(() => levels.Add(file, LevelReader.Read(file, models, templates, faulty)));
        }
    }

    /// <summary>Builds the content and returns what is wrong with it; the output is complete when that is nothing.</summary>
    public static IReadOnlyList<ContentException> Run(string folder, string outputFolder)
    {
        using var output = new OutputFolder(outputFolder);
        var build = new ContentBuild(folder, output);
        build.MakeFiles();
        build.CheckAssets();
        build.MakeEntities();
        var mistakes = Problems.Sift(build.files.SelectMany(file => file.Mistakes), folder, output.PathOf(""));
        if (mistakes.Count == 0)
        {
            output.Finish();
        }

        return mistakes;
    }

    private static void Each(IEnumerable<SourceFile> files, Action<SourceFile> work) =>
        Parallel.ForEach(files, file => file.Try(() => work(file)));

    /// <summary>One after the other: at the same time they would look for the same classes.</summary>
    private void RefuseUnknownTypes()
    {
        foreach (var file in files.Where(file => file.Kind == SourceKind.Asset && file.IsJson && file.Mistakes.Count == 0))
        {
            file.Try(() =>
            {
                if (file.Json.Find("type") is { } type && ContentTypes.Find(typeof(DataAsset), type.AsText()) is null)
                {
                    throw type.Error($"There is no data asset '{type.AsText()}'.");
                }
            });
        }
    }

    private void RefuseEqual<T>(Func<SourceFile, T> identity, string name)
    {
        foreach (var twins in files.Where(file => file.Mistakes.Count == 0).GroupBy(identity))
        {
            foreach (var copy in twins.Skip(1))
            {
                copy.Report(new ContentException(copy.Path, 1, 1, $"'{twins.First().Name}' has the same {name}, but it must name one thing only."));
            }
        }
    }

    private void MakeFiles()
    {
        output.Write(IconName, IconFile.Make());

        // Mistakes in an asset are no reason not to look for more in it.
        Each(readable.Where(file => file.Kind == SourceKind.Asset || file.Mistakes.Count == 0), file =>
        {
            switch (file.Kind)
            {
                case SourceKind.Model:
                    Make(file, file.Key, () => new ModelBuilder(models.Palette).Build(models[file.Key]), []);
                    break;
                case SourceKind.Sound when !SoundBuilder.IsPart(file):
                    MakeBank(file);
                    break;
                case SourceKind.Texture:
                    output.Make(file.Key + ".texture", () => TextureRecipe.Build(file), file.Bytes);
                    Add(file, file.Key, nameof(TextureData), file.Key + ".texture");
                    break;
                case SourceKind.Level:
                    var scenery = new Scenery(levels[file], new ModelBuilder(models.Palette), models, templates);
                    Make(file, file.Key + "/scenery", scenery.Build, scenery.Sources);
                    Add(file, file.Key, nameof(HcSerializedSubScene), file.Name);
                    MakeNavigation(file);
                    break;
                case SourceKind.Template when !templates[file.Key].HasBlanks:
                    Add(file, file.Key, nameof(HcSerializedPrefab), file.Name);
                    break;
                case SourceKind.Asset:
                    output.Write(file.Name, file.Bytes);
                    Add(file, file.Key, file.TypeName, file.Name);
                    break;
            }
        });
    }

    /// <summary>
    /// Sounds, and beside them what brings them to the folder of the mixer: their digest, from which it sees whether they are there.
    /// Music goes with the groups, as the mixer needs both before anything else.
    /// </summary>
    private void MakeBank(SourceFile file)
    {
        var (bank, digest) = (file.Key + ".bank", file.Key + ".md5");
        byte[][] sources = [file.Bytes, .. sounds.Shared];
        output.Make(bank, () => sounds.Build(file), sources);
        output.Make(digest, () => MD5.HashData(File.ReadAllBytes(output.PathOf(bank))), sources);
        Add(file, file.Key, nameof(SoundBank), bank);

        var isMusic = SoundBuilder.IsMusic(file.Key);
        string[] streamed = file.Key == SoundBuilder.GroupsKey ? [.. files.Select(other => other.Key).Where(SoundBuilder.IsMusic).Select(DeliveryOf)] : [];
        entries.Add(new CatalogEntry(
            DeliveryOf(file.Key), ContentGuid.FromKey(DeliveryOf(file.Key)), isMusic ? nameof(StreamedSoundAsset) : nameof(SoundBankAsset), digest,
            isMusic ? [] : [nameof(AddressablesLabels.SoundBank)], [file.Key, .. streamed]));

        static string DeliveryOf(string key) => SoundBankAssetProvider.Folder + key;
    }

    /// <summary>Where vehicles can drive in a level: content of its own, beside the level.</summary>
    private void MakeNavigation(SourceFile file)
    {
        var (key, navigation) = (file.Key + "/navigation", new LevelNavigation(levels[file], models));
        output.Make(key + ".json", navigation.Build, [file.Bytes, .. navigation.Sources]);
        Add(file, key, nameof(NavigationSurface), key + ".json");
    }

    private void CheckAssets()
    {
        var assets = readable.Where(file => file.Kind == SourceKind.Asset && file.IsJson).ToArray();
        var references = new References(entries, faulty);
        var places = new PlaceCheck(assets);
        foreach (var file in assets)
        {
            references.Add(file);
            file.Try(() => places.Check(file));
        }

        CatalogEntry[] all = [.. references.Complete(), SumUpLevels()];
        ContentCatalog.Write(output.Keep(ContentCatalog.FileName), all);
        using var runtime = StartEngine();
        var checker = new AssetChecker(runtime.Content);
        foreach (var file in assets)
        {
            file.Try(() => checker.Check(file));
        }

        // The look-ups of the game that have just been tried are those that it will make.
        foreach (var type in all.Select(entry => entry.Type).Distinct())
        {
            ContentTypes.Find(typeof(DataAsset), type);
        }

        var ofGame = ContentTypes.Places.Where(place => !place.Value.EndsWith(Workshop, StringComparison.Ordinal));
        ContentCatalog.Write(output.PathOf(ContentCatalog.FileName), all, ofGame);
    }

    /// <summary>An entry whose GUID changes with each level and whatever can stand in one or be hit: the peers of a match compare it.</summary>
    private CatalogEntry SumUpLevels()
    {
        using var sum = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        foreach (var file in files.Where(file => file.Kind is SourceKind.Level or SourceKind.Template || IsSolid(file)))
        {
            sum.AppendData(file.Bytes);
        }

        return new CatalogEntry("sum of levels", new Guid(sum.GetHashAndReset()).ToString(), "Sum", ContentCatalog.FileName, [], []);
    }

    private bool IsSolid(SourceFile file) =>
        file.Kind == SourceKind.Model && file.Mistakes.Count == 0 && models[file.Key].Parts.Any(part => part.Solid);

    private void MakeEntities()
    {
        using var runtime = StartEngine();
        foreach (var template in templates.Values.Where(template => !template.HasBlanks))
        {
            Bake(template.File, template.Bake);
        }

        foreach (var (file, level) in levels)
        {
            Bake(file, baker => new LevelBaker(file, level, models, baker).Bake(templates));
        }

        void Bake(SourceFile file, Action<EntityBaker> bake) => file.Try(() =>
        {
            var baker = new EntityBaker(runtime.Content, models);
            bake(baker);
            if (file.Mistakes.Count == 0)
            {
                output.Write(file.Name, Baking.Write(baker.Entities));
            }
        });
    }

    private Runtime StartEngine()
    {
        var runtime = new Runtime();
        ModelFile.Register(runtime.Content);
        runtime.Content.AddCatalog(output.PathOf(""));
        runtime.Content.Add(faulty);
        return runtime;
    }

    /// <summary>Makes a model again only when something that it was made from has changed.</summary>
    private void Make(SourceFile file, string key, Func<ModelData> make, IEnumerable<byte[]> sources)
    {
        output.Make(key + ".model", () => Write(make()), [file.Bytes, models.PaintBytes, BitConverter.GetBytes(ModelFile.Version), .. sources]);
        Add(file, key, nameof(ModelData), key + ".model");
    }

    /// <summary>
    /// Labels are the folders that the content lies in: "data/stuns" is all the stuns. "Preload" is what a first match needs, so all but
    /// the sounds.
    /// </summary>
    private void Add(SourceFile file, string key, string type, string name)
    {
        var guid = key == file.Key ? file.Guid : ContentGuid.FromKey(key);
        var labels = key.Index().Where(letter => letter.Item == '/').Select(letter => key[..letter.Index])
            .Concat(key.StartsWith("sounds/", StringComparison.Ordinal) ? [] : ["Preload"]);
        entries.Add(new CatalogEntry(key, guid, type, name, [.. labels], []));
    }

    private static byte[] Write(ModelData model)
    {
        using var stream = new MemoryStream();
        ModelFile.Write(stream, model);
        return stream.ToArray();
    }
}
