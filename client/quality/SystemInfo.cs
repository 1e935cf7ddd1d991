/*
 * Decides whether a machine matches the conditions attached to a profile. ISystemInfo answers
 * questions about the machine as text, SystemInfoCondition compares one answer with its own value,
 * and ProfileCondition joins such comparisons through lists and a parent. Nothing is remembered
 * between calls, so an evaluation made after deviceTier has been set may come out differently from
 * one made before.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Quality;

/// <summary>What a condition may ask of a machine.</summary>
public enum SystemInfoField
{
    DeviceType = 0,
    DeviceModel = 1,
    GraphicsDeviceType = 2,
    GraphicsDeviceName = 3,
    GraphicsDeviceVersion = 4,
    GraphicsMemorySize = 5,
    SystemMemorySize = 6,
    ScreenDpi = 7,
    DeviceTier = 8,
    RuntimePlatform = 9,
}

public interface ISystemInfo
{
    string GetFieldValue(SystemInfoField field);
}

/// <summary>The machine as the engine knows it.</summary>
public sealed class DeviceSystemInfo(DeviceInfo device) : ISystemInfo
{
    /// <summary>How fast the machine is, once that was found out.</summary>
    public string deviceTier { get; set; } = "";

    /// <summary>
    /// Numbers are written in invariant culture because Evaluate parses them that way; a decimal
    /// comma would be misread there. An unknown field gives empty text.
    /// </summary>
    public string GetFieldValue(SystemInfoField field) => field switch
    {
        SystemInfoField.DeviceType => device.Type,
        SystemInfoField.DeviceModel => device.Model,
        SystemInfoField.GraphicsDeviceType => "OpenGLCore",
        SystemInfoField.GraphicsDeviceName => device.GraphicsName,
        SystemInfoField.GraphicsDeviceVersion => device.GraphicsVersion,
        SystemInfoField.SystemMemorySize => device.SystemMemory.ToString(CultureInfo.InvariantCulture),
        SystemInfoField.GraphicsMemorySize => device.GraphicsMemory.ToString(CultureInfo.InvariantCulture),
        SystemInfoField.ScreenDpi => device.ScreenDpi.ToString(CultureInfo.InvariantCulture),
        SystemInfoField.DeviceTier => deviceTier,
        SystemInfoField.RuntimePlatform => device.Platform,
        _ => "",
    };
}

/// <summary>One comparison of something about the machine with a text.</summary>
public sealed class SystemInfoCondition
{
    public enum Comparison
    {
        Equal = 0,
        Greater = 1,
        Less = 2,
        GreaterEqual = 3,
        LessEqual = 4,
        EqualIgnoreCase = 5,
        Regex = 6,
        RegexIgnoreCase = 7,
    }

    public SystemInfoField field { get; set; }

    public Comparison comparison { get; set; }

    public string value { get; set; } = "";

    public bool Evaluate(ISystemInfo system)
    {
        var text = system.GetFieldValue(field);
        // These three fields hold numbers and are compared as such: 8192 is less than 16384,
        // though as text it would come after it. The other fields are compared as text.
        if (field is not (SystemInfoField.GraphicsMemorySize or SystemInfoField.SystemMemorySize or SystemInfoField.ScreenDpi))
        {
            // The order is that of character codes, so "10" comes before "9" and "B" before "a". A
            // pattern may match anywhere in the text unless it is anchored.
            return comparison switch
            {
                Comparison.EqualIgnoreCase => text.Equals(value, StringComparison.OrdinalIgnoreCase),
                Comparison.Regex => Regex.IsMatch(text, value),
                Comparison.RegexIgnoreCase => Regex.IsMatch(text, value, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant),
                _ => Holds(string.CompareOrdinal(text, value)),
            };
        }

        // If either side is not a number the condition is false, whatever the comparison, Equal
        // included. The three comparisons meant for text throw instead.
        return comparison switch
        {
            Comparison.EqualIgnoreCase => throw new NotImplementedException("Case insensitive equality comparison on numbers not supported"),
            Comparison.Regex => throw new NotImplementedException("Regex comparison on numbers not supported"),
            Comparison.RegexIgnoreCase => throw new NotImplementedException("Regex case insensitive comparison on numbers not supported"),
            _ => float.TryParse(text, CultureInfo.InvariantCulture, out var own)
                && float.TryParse(value, CultureInfo.InvariantCulture, out var wanted) && Holds(own.CompareTo(wanted)),
        };
    }

    /// <summary>
    /// Takes the machine's value compared with the wanted one: negative means the machine has less.
    /// Only the sign counts, since CompareOrdinal may return more than 1 or -1.
    /// </summary>
    private bool Holds(int order) => comparison switch
    {
        Comparison.Equal => order == 0,
        Comparison.Greater => order > 0,
        Comparison.Less => order < 0,
        Comparison.GreaterEqual => order >= 0,
        Comparison.LessEqual => order <= 0,
        _ => throw new ArgumentOutOfRangeException(nameof(comparison)),
    };
}

/// <summary>Which machines get a profile: those for which all conditions hold, or all of one of the alternatives.</summary>
public sealed class ProfileCondition : DataAsset
{
    public Profile? profile { get; set; }

    public List<SystemInfoCondition> conditions { get; set; } = [];

    /// <summary>
    /// Must hold as well, with its own parent and alternatives. The chain must not lead back here,
    /// or Evaluate would call itself without end.
    /// </summary>
    public ProfileCondition? parentCondition { get; set; }

    public List<List<SystemInfoCondition>> conditionsWithOr { get; set; } = [];

    /// <summary>
    /// With conditions A and B and the alternatives C or D and E, this means (A and B) or C or (D
    /// and E), and the parent on top. A missing parent gives null, which passes "is not false". An
    /// empty list holds for each machine.
    /// </summary>
    public bool Evaluate(ISystemInfo system) =>
        parentCondition?.Evaluate(system) is not false
        && (conditions.TrueForAll(condition => condition.Evaluate(system))
            || conditionsWithOr.Exists(list => list.TrueForAll(condition => condition.Evaluate(system))));
}
