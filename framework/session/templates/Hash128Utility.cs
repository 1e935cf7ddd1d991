using System.Globalization;

namespace Zell.Halcyon.Session;

/// <summary>Reads and writes identities as GUID text. The first digit of each group of eight counts least.</summary>
public static class Hash128Utility
{
    private const int Digits = 32;

    /// <summary>The identity that the text names, or none when it is no GUID.</summary>
    public static Hash128 GuidToHash128(string guid)
    {
        TryParse(guid, out var hash);
        return hash;
    }

    internal static bool TryParse(string guid, out Hash128 hash)
    {
        const int DigitsAndDashes = 36;
        var digits = guid.Length == DigitsAndDashes ? guid.Replace("-", "") : guid;
        var isGuid = digits.Length == Digits && digits.All(char.IsAsciiHexDigit);
        hash = isGuid ? new Hash128(Word(digits, 0), Word(digits, 1), Word(digits, 2), Word(digits, 3)) : default;
        return isGuid;
    }

    internal static string ToGuidText(Hash128 hash) => Text(hash.X) + Text(hash.Y) + Text(hash.Z) + Text(hash.W);

    private static uint Word(string digits, int index) => uint.Parse(Reversed(digits.Substring(index * 8, 8)), NumberStyles.HexNumber);

    private static string Text(uint word) => Reversed(word.ToString("x8"));

    private static string Reversed(string digits) => string.Concat(digits.Reverse());
}
