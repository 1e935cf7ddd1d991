using System.Collections.Concurrent;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Makes what the game loads out of the content folder.</summary>
internal sealed class ContentBuild
{
    private readonly SourceFile[] files;
    private readonly OutputFolder output;
    private readonly ModelShelf models;
    private readonly ConcurrentBag<CatalogEntry> entries = [];

    private ContentBuild(string folder, OutputFolder output)
    {
        this.output = output;
        files = [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(path => new SourceFile(path, Path.GetRelativePath(folder, path).Replace('\\', '/')))
            .OrderBy(file => file.Name, StringComparer.Ordinal)];
        Each(files, file => file.ReadGuid());
        models = new ModelShelf(files);
    }

    /// <summary>Builds the content and returns what is wrong with it; the output is complete when that is nothing.</summary>
    public static IReadOnlyList<ContentException> Run(string folder, string outputFolder)
    {
        using var output = new OutputFolder(outputFolder);
        var build = new ContentBuild(folder, output);
        build.MakeAll();
        return [.. build.files.SelectMany(file => file.Mistakes)];
    }

    private static void Each(IEnumerable<SourceFile> files, Action<SourceFile> work) =>
        Parallel.ForEach(files, file => file.Try(() => work(file)));

    private void MakeAll()
    {
        Each(files, Make);
        ContentCatalog.Write(output.Keep(ContentCatalog.FileName), entries.OrderBy(entry => entry.Key, StringComparer.Ordinal));
        output.Finish();
    }

    private void Make(SourceFile file)
    {
        switch (file.Kind)
        {
            case "paints.json":
                break;
            case "models":
                MakeModel(file);
                break;
            case "levels":
                MakeScenery(file);
                break;
        }
    }

    private void MakeModel(SourceFile file)
    {
        if (file.Mistakes.Count == 0)
        {
            var model = models[file.Key["models/".Length..]].Model;
            Add(file, file.Key, nameof(ModelData), file.Key + ".model");
            output.Make(file.Key + ".model", () => Write(new ModelBuilder(models.Palette).Build(model)), file.Bytes, models.PaintBytes);
        }
    }

    private void MakeScenery(SourceFile file)
    {
        var level = LevelReader.Read(file, models);
        if (file.Mistakes.Count == 0)
        {
            var key = file.Key + "/scenery";
            Add(file, key, nameof(ModelData), key + ".model");
            byte[][] sources = [file.Bytes, models.PaintBytes, .. level.Models.Select(placed => placed.Model).Distinct().Select(name => models[name].File.Bytes)];
            output.Make(key + ".model", () => Write(new Scenery(level, new ModelBuilder(models.Palette), models).Build()), sources);
        }
    }

    private void Add(SourceFile file, string key, string type, string name) =>
        entries.Add(new CatalogEntry(key, key == file.Key ? file.Guid : ContentGuid.FromKey(key), type, name, [], []));

    private static byte[] Write(ModelData model)
    {
        using var stream = new MemoryStream();
        ModelFile.Write(stream, model);
        return stream.ToArray();
    }
}
