using System.Text.RegularExpressions;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>
/// A shader file, compiled when it is first needed for a set of keywords. The file holds both stages: what is for the vertex
/// stage only stands between <c>#ifdef VERTEX</c> and its end, the rest accordingly under <c>FRAGMENT</c>.
/// </summary>
internal sealed partial class Shader : IDisposable
{
    private readonly Dictionary<ulong, ShaderVariant?> variants = [];
    private readonly GraphicsDevice device;
    private readonly string file;
    private readonly Func<string, string?> open;
    private readonly ulong known;
    private string? lastMistake;

    public Shader(GraphicsDevice device, string file, Func<string, string?> open)
    {
        (this.device, this.file, this.open) = (device, file, open);
        try
        {
            known = FindKeywords(new ShaderText().Add(file, open).ToString());
        }
        catch (ShaderException exception)
        {
            Complain(exception);
            variants[0] = null;
        }
    }

    /// <summary>The shader for these keywords; none if it is broken, which the log says once.</summary>
    public ShaderVariant? For(ulong keywords)
    {
        keywords &= known;
        if (!variants.TryGetValue(keywords, out var variant))
        {
            variants[keywords] = variant = Compile(keywords);
        }

        return variant;
    }

    public void Dispose()
    {
        foreach (var variant in variants.Values)
        {
            variant?.Dispose();
        }

        variants.Clear();
    }

    [GeneratedRegex(@"^\s*#pragma\s+keywords\s+(?<names>.+)$", RegexOptions.Multiline)]
    private static partial Regex Keywords();

    private static ulong FindKeywords(string text)
    {
        var found = 0UL;
        foreach (Match line in Keywords().Matches(text))
        {
            foreach (var name in line.Groups["names"].Value.Split([' ', '\r'], StringSplitOptions.RemoveEmptyEntries))
            {
                found |= ShaderKeyword.Of(name).Bit;
            }
        }

        return found;
    }

    private ShaderVariant? Compile(ulong keywords)
    {
        ShaderText vertex = new ShaderText().Define("VERTEX"), fragment = new ShaderText().Define("FRAGMENT");
        foreach (var name in ShaderKeyword.NamesOf(keywords))
        {
            vertex.Define(name);
            fragment.Define(name);
        }

        try
        {
            return new ShaderVariant(device.CreateProgram(vertex.Add(file, open), fragment.Add(file, open)));
        }
        catch (ShaderException exception)
        {
            Complain(exception);
            return null;
        }
    }

    /// <summary>Most mistakes are the same ones for all keywords.</summary>
    private void Complain(ShaderException exception)
    {
        if (exception.Message != lastMistake)
        {
            lastMistake = exception.Message;
            EngineLog.Error($"The shader {file} is broken; what it should draw is left out or shows in magenta.\n{exception.Message}");
        }
    }
}
