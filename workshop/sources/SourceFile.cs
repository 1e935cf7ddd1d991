using System.Text;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Workshop;

/// <summary>A file of the content folder with all that was found wrong in it.</summary>
/// <param name="path">Where the file is.</param>
/// <param name="name">The path within the content folder, with slashes.</param>
/// <param name="vehicleLevel">For the template of a vehicle: how often it was upgraded.</param>
internal sealed class SourceFile(string path, string name, int vehicleLevel = 0)
{
    public const string PaintsKey = "paints";

    private readonly List<ContentException> mistakes = [];
    private JsonValue? json;

    public string Path => path;

    public string Name => name;

    public int VehicleLevel => vehicleLevel;

    /// <summary>What the game calls the content: the name without its ending.</summary>
    public string Key { get; } = name[..^System.IO.Path.GetExtension(name).Length];

    public SourceKind Kind { get; } = name.Split('/')[0] switch
    {
        PaintsKey + ".json" => SourceKind.Paints,
        "models" => SourceKind.Model,
        "sounds" => SourceKind.Sound,
        "textures" => SourceKind.Texture,
        "levels" => SourceKind.Level,
        "templates" => SourceKind.Template,
        _ => SourceKind.Asset,
    };

    /// <summary>The lasting identity: the one that the file gives itself, else one made from its key.</summary>
    public string Guid { get; private set; } = "";

    /// <summary>The number by which components, snapshots and peers name the content among its kind.</summary>
    public int ShortHash => Kind == SourceKind.Template ? Hash128Utility.GuidToHash128(Guid).ShortHash : GuidText.Hash(Guid);

    /// <summary>The short name of the class that an asset becomes.</summary>
    public string TypeName { get; private set; } = "";

    public byte[] Bytes { get; private set; } = File.ReadAllBytes(path);

    public bool IsJson => name.EndsWith(".json", StringComparison.Ordinal);

    private bool IsPicture => name.EndsWith(".jpg", StringComparison.Ordinal) || name.EndsWith(".png", StringComparison.Ordinal);

    public JsonValue Json => json ??= JsonValue.Parse(Bytes, path);

    public IReadOnlyList<ContentException> Mistakes => mistakes;

    public void Report(ContentException mistake)
    {
        lock (mistakes)
        {
            mistakes.Add(mistake);
        }
    }

    /// <summary>Does a piece of the work. A mistake in it is kept, and the next piece may tell of others.</summary>
    /// <param name="work">The piece.</param>
    /// <param name="source">What it is made from; without it, the whole file.</param>
    public void Try(Action work, JsonValue? source = null)
    {
        try
        {
            work();
        }
        catch (ContentException mistake)
        {
            foreach (var each in mistake.Others.Prepend(mistake))
            {
                Report(each.File is null ? InPlace(each) : each);
            }
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
        {
            Report(InPlace(exception));
        }

        // The engine refuses it, and doesn't know where it comes from.
        ContentException InPlace(Exception exception) =>
            source?.Error(exception.Message, exception) ?? new ContentException(path, 0, 0, exception.Message, exception);
    }

    /// <summary>The same vehicle at its further levels. For the game each is a template of its own.</summary>
    public IEnumerable<SourceFile> FurtherLevels() => Kind == SourceKind.Template && Mistakes.Count == 0 && Json.Find("vehicle") is not null
        ? Enumerable.Range(1, VehicleManager.VehicleLevels - 1).Select(level => new SourceFile(path, $"{Key}/{level:00}.json", level))
        : [];

    public void ReadIdentity()
    {
        Guid = ContentGuid.FromKey(Key);
        if (IsJson && vehicleLevel == 0 && Json.Find("guid") is { } own)
        {
            Guid = ContentGuid.IsValid(own.AsText())
                ? own.AsText()
                : throw own.Error("A GUID is 32 hex digits in groups of 8, 4, 4, 4 and 12.");
        }

        if (Kind == SourceKind.Template)
        {
            EntityTemplate.CheckMembers(Json);
        }

        TypeName = name.Split('/')[0] switch
        {
            "objects" => "SceneObject",
            "scenes" => "Scene",
            _ when Kind != SourceKind.Asset => "",
            _ when IsJson => Json["type"].AsText(),
            _ when IsPicture => nameof(CanvasImage),
            _ => "String",
        };
    }

    public void WriteOut(Shorthands shorthands)
    {
        if (IsJson)
        {
            Bytes = Encoding.UTF8.GetBytes(shorthands.WriteOut(Encoding.UTF8.GetString(Bytes), this));
            json = JsonValue.Parse(Bytes, path);
        }
    }

    /// <summary>Puts other texts in the place of pieces of the JSON.</summary>
    public void Replace(IEnumerable<KeyValuePair<JsonValue, string>> pieces)
    {
        var (written, done) = (new MemoryStream(), 0);
        foreach (var (piece, text) in pieces.OrderBy(piece => (piece.Key.Line, piece.Key.Column)))
        {
            // A piece is a part of these very bytes.
            Bytes.AsSpan().Overlaps(piece.Raw, out var start);
            written.Write(Bytes.AsSpan(done..start));
            written.Write(Encoding.UTF8.GetBytes(text));
            done = start + piece.Raw.Length;
        }

        written.Write(Bytes.AsSpan(done));
        Bytes = written.ToArray();
        json = null;
    }
}
