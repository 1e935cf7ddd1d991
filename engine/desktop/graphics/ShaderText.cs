using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Zell.Engine.Desktop;

/// <summary>
/// The text of one shader stage, put together from files. It remembers which line came from where, so that the driver's
/// complaints can name the file that the author wrote.
/// </summary>
public sealed partial class ShaderText
{
    private const string Version = "#version 330 core\n";

    private readonly StringBuilder text = new(Version);
    private readonly List<string> files = [];

    public override string ToString() => text.ToString();

    public ShaderText Define(string name)
    {
        text.Append("#define ").Append(name).Append(" 1\n");
        return this;
    }

    /// <summary>Adds a file; its lines <c>#include "other.glsl"</c> are replaced by what <paramref name="open"/> returns for that name.</summary>
    public ShaderText Add(string file, Func<string, string?> open)
    {
        Add(file, open, from: null, fromLine: 0, depth: 0);
        return this;
    }

    /// <summary>Translates places such as <c>0:12(5)</c>, <c>0(12)</c> or <c>ERROR: 0:12:</c> to <c>file:12</c>.</summary>
    internal string Explain(string complaint) => Place().Replace(complaint.TrimEnd('\0', '\n', '\r', ' '), match =>
    {
        var file = int.Parse(match.Groups["file"].Value, CultureInfo.InvariantCulture) - 1;
        return file >= 0 && file < files.Count ? $"{files[file]}:{match.Groups["line"].Value}:" : match.Value;
    });

    [GeneratedRegex(@"^(?:ERROR: |WARNING: )?(?<file>\d+)[:(](?<line>\d+)\)?(?:\(\d+\))?\s?:", RegexOptions.Multiline)]
    private static partial Regex Place();

    [GeneratedRegex("^\\s*#include\\s+\"(?<name>[^\"]+)\"")]
    private static partial Regex Include();

    private void Add(string file, Func<string, string?> open, string? from, int fromLine, int depth)
    {
        var place = from is null ? file : $"{from}:{fromLine}";
        if (depth > 8)
        {
            throw new ShaderException($"{place}: \"{file}\" includes itself.");
        }

        var source = open(file) ?? throw new ShaderException($"{place}: there is no shader file \"{file}\".");
        files.Add(file);
        var number = files.Count;
        var line = 0;
        text.Append(CultureInfo.InvariantCulture, $"#line 1 {number}\n");
        foreach (var content in source.ReplaceLineEndings("\n").Split('\n'))
        {
            line++;
            if (Include().Match(content) is { Success: true } include)
            {
                Add(include.Groups["name"].Value, open, file, line, depth + 1);
                text.Append(CultureInfo.InvariantCulture, $"#line {line + 1} {number}\n");
                continue;
            }

            text.Append(content).Append('\n');
        }
    }
}

/// <summary>A shader that can't be used. The message names file and line.</summary>
public sealed class ShaderException(string message) : Exception(message);
