using System.Reflection;

namespace Orvane.Core;

/// <summary>Which build this is. The build itself writes it.</summary>
public static class ProgramVersion
{
    private static readonly string[] Parts = typeof(ProgramVersion).Assembly
        .GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split('+');

    /// <summary>Three numbers, such as 0.1.0.</summary>
    public static string Numbers => Parts[0];

    /// <summary>The sources that it was made of; nothing where they have no history.</summary>
    public static string Commit => Parts.Length > 1 ? Parts[1] : "";
}
