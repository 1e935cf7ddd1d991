using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Everything that the files in content/models describe, by key.</summary>
internal sealed class ModelShelf
{
    private static readonly ObjectReader Reader = new();

    private readonly Dictionary<string, ModelSource> models = [];
    private readonly FaultyFiles faulty;
    private readonly byte[] paintBytes;

    public ModelShelf(IEnumerable<SourceFile> files, FaultyFiles faulty)
    {
        this.faulty = faulty;
        var paints = files.FirstOrDefault(file => file.Kind == SourceKind.Paints);
        paintBytes = paints?.Bytes ?? [];
        Palette = new Palette(paints is null ? [] : ReadPaints(paints), faulty.Find(SourceFile.PaintsKey));
        foreach (var file in files.Where(file => file.Kind == SourceKind.Model))
        {
            file.Try(() => models.Add(file.Key, Read(file)));
        }
    }

    public Palette Palette { get; }

    /// <exception cref="ContentException">A paint is faulty, and nobody should make every model with it.</exception>
    public byte[] PaintBytes => Palette.Fault is { } fault ? throw fault : paintBytes;

    /// <exception cref="ContentException">There is no such model, or it is faulty.</exception>
    public ModelSource this[string key] => models.GetValueOrDefault(key) is { File.Mistakes.Count: 0 } model
        ? model
        : throw faulty.Find(key) ?? new ContentException($"There is no model '{key}'.");

    private static Dictionary<string, Paint> ReadPaints(SourceFile file)
    {
        var paints = new Dictionary<string, Paint>();
        foreach (var (name, json) in file.Json.Members)
        {
            file.Try(() =>
            {
                var paint = Reader.Read<Paint>(json);
                paints.Add(name, Paint.ParseColour(paint.Colour) is null ? throw json.Error("A colour is #RRGGBB.") : paint);
            });
        }

        return paints;
    }

    private ModelSource Read(SourceFile file)
    {
        var parts = new PartReader(Palette, file);
        var model = new ModelSource { File = file };
        Reader.Fill(model, file.Json, "guid", "parts", "markings", "wheels", "moving");
        foreach (var (name, colour) in file.Json.Find("colours")?.Members ?? [])
        {
            if (name is not ("body" or "accent") || Paint.ParseColour(colour.AsText()) is null)
            {
                file.Report(colour.Error("A vehicle's colours are 'body' and 'accent', each as #RRGGBB."));
            }
        }

        model.Parts = parts.Read(file.Json.Find("parts"));
        model.Markings = parts.Read(file.Json.Find("markings"));
        if (file.Json.Find("wheels") is { } json)
        {
            model.Wheels = new WheelsSource();
            Reader.Fill(model.Wheels, json, "parts");
            model.Wheels.Parts = parts.Read(json["parts"]);
        }

        foreach (var (name, moving) in file.Json.Find("moving")?.Members ?? [])
        {
            var source = new MovingSource();
            Reader.Fill(source, moving, "parts");
            source.Parts = parts.Read(moving["parts"]);
            model.Moving.Add(name, source);
        }

        return model;
    }
}
