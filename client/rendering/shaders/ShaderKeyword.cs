namespace Zell.Clankers.Rendering;

/// <summary>
/// A switch that shaders are compiled with or without. A shader says which ones it knows in a line
/// <c>#pragma keywords FIRST SECOND</c>; all others don't concern it.
/// </summary>
public readonly record struct ShaderKeyword
{
    private static readonly Lock Gate = new();
    private static readonly List<string> Names = [];

    private ShaderKeyword(ulong bit) => Bit = bit;

    internal ulong Bit { get; }

    /// <summary>Both of them.</summary>
    public static ShaderKeyword operator |(ShaderKeyword first, ShaderKeyword second) => new(first.Bit | second.Bit);

    public static ShaderKeyword Of(string name)
    {
        lock (Gate)
        {
            var place = Names.IndexOf(name);
            if (place < 0)
            {
                place = Names.Count;
                Names.Add(name);
                if (place >= 64)
                {
                    throw new InvalidOperationException($"There are more than 64 shader keywords; the last is {name}.");
                }
            }

            return new ShaderKeyword(1UL << place);
        }
    }

    /// <summary>The names of a set of keywords.</summary>
    internal static IEnumerable<string> NamesOf(ulong set)
    {
        lock (Gate)
        {
            return [.. Names.Where((_, place) => (set >> place & 1) != 0)];
        }
    }
}
