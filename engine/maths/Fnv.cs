using System.Text;

namespace Zell.Engine.Maths;

/// <summary>The FNV-1a hash: the same number for the same text in every process and on every machine.</summary>
public static class Fnv
{
    /// <summary>The hash of the text's UTF-8 bytes; 1 in the place of 0, which so can mean "none".</summary>
    public static ulong Hash64(string text)
    {
        var hash = 14695981039346656037UL;
        foreach (var value in Encoding.UTF8.GetBytes(text))
        {
            hash = unchecked((hash ^ value) * 1099511628211UL);
        }

        return hash == 0 ? 1 : hash;
    }
}
