namespace Zell.Engine.Content;

/// <summary>Content that is missing or wrong. The message names the key, or the file and its line.</summary>
public sealed class ContentException : Exception
{
    public ContentException(string message, Exception? inner = null)
        : base(message, inner) => Reason = message;

    public ContentException(string file, int line, int column, string reason, Exception? inner = null)
        : base($"{file}, line {line}: {reason}", inner) => (File, Line, Column, Reason) = (file, line, column, reason);

    internal ContentException(ContentException first, IReadOnlyList<ContentException> others)
        : base(first.Message, first.InnerException) =>
        (File, Line, Column, Reason, Others) = (first.File, first.Line, first.Column, first.Reason, others);

    /// <summary>What is wrong, without the place.</summary>
    public string Reason { get; }

    public string? File { get; }

    public int Line { get; }

    public int Column { get; }

    /// <summary>What else was found wrong in the same work.</summary>
    public IReadOnlyList<ContentException> Others { get; } = [];

    /// <summary>The mistake is in a file, so nobody needs to know where in the program it came up.</summary>
    public override string ToString() => Message;
}
