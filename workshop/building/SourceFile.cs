using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>A file of the content folder with all that was found wrong in it.</summary>
/// <param name="path">Where the file is.</param>
/// <param name="name">The path within the content folder, with slashes.</param>
internal sealed class SourceFile(string path, string name)
{
    private readonly List<ContentException> mistakes = [];
    private JsonValue? json;

    public string Path => path;

    public string Name => name;

    /// <summary>What the game calls the content: the name without its ending.</summary>
    public string Key { get; } = name[..^System.IO.Path.GetExtension(name).Length];

    /// <summary>The top folder, which tells what kind of content it is.</summary>
    public string Kind { get; } = name.Split('/')[0];

    public byte[] Bytes { get; } = File.ReadAllBytes(path);

    public JsonValue Json => json ??= JsonValue.Parse(Bytes, path);

    public IReadOnlyList<ContentException> Mistakes => mistakes;

    /// <summary>The lasting identity: the one that the file gives itself, else one made from its key.</summary>
    public string Guid { get; private set; } = "";

    public void Report(ContentException mistake)
    {
        lock (mistakes)
        {
            mistakes.Add(mistake);
        }
    }

    /// <summary>Does a piece of the work. A mistake in it is kept, and the next piece may tell of others.</summary>
    public void Try(Action work)
    {
        try
        {
            work();
        }
        catch (ContentException mistake)
        {
            Report(mistake);
        }
    }

    public void ReadGuid()
    {
        Guid = ContentGuid.FromKey(Key);
        if (name.EndsWith(".json", StringComparison.Ordinal) && Json.Find("guid") is { } own)
        {
            Guid = ContentGuid.IsValid(own.AsText()) ? own.AsText() : throw own.Error("A GUID is 32 hex digits in groups of 8, 4, 4, 4 and 12.");
        }
    }
}
