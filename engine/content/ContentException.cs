namespace Zell.Engine.Content;

/// <summary>Content that is missing or wrong. The message names the key, or the file and its line.</summary>
public sealed class ContentException : Exception
{
    public ContentException(string message, Exception? inner = null)
        : base(message, inner)
    {
    }

    public ContentException(string file, int line, string message, Exception? inner = null)
        : base($"{file}, line {line}: {message}", inner) => (File, Line) = (file, line);

    public string? File { get; }

    public int Line { get; }
}
