/*
 * Works out where each package of content lies and under which folder name the builds of a
 * platform are kept. GetCatalogPath picks a pattern by the kind of place, stores the build target
 * of this machine as a property of the content system, and lets that system fill in the pattern.
 * The settings that list the packages are themselves loaded as content.
 */
using System.Runtime.InteropServices;
using Orvane.Core;
using Zell.Engine;
using Zell.Vantor;

namespace Zell.Clankers.Road;

/// <summary>Knows where content from elsewhere lies.</summary>
public static class CKAddressablesRuntime
{
    public const string RuntimeSettingsResourceFileName = "start/CKAddressablesRuntimeSettings";

    private const string BuildTarget = "BuildTarget";

    private static readonly Dictionary<OSPlatform, string> RuntimePlatformToBuildTarget = new()
    {
        [OSPlatform.Windows] = "StandaloneWindows64",
        [OSPlatform.OSX] = "StandaloneOSX",
        [OSPlatform.Linux] = "StandaloneLinux64",
        [OSPlatform.Create("IOS")] = "iOS",
        [OSPlatform.Create("ANDROID")] = "Android",
        [OSPlatform.Create("SWITCH")] = "Switch",
    };

    public static CKAddressablesRuntimeSettings RuntimeSettings =>
        Runtime.Current.Content.Load<CKAddressablesRuntimeSettings>(RuntimeSettingsResourceFileName).Now();

    /// <summary>Null for a platform that has no content of its own.</summary>
    public static string? GetBuildTargetName(OSPlatform platform) => RuntimePlatformToBuildTarget.GetValueOrDefault(platform);

    /// <summary>The folder or web address of a package.</summary>
    /// <exception cref="ArgumentOutOfRangeException">There is no such kind of place.</exception>
    public static string GetCatalogPath(CatalogSettings catalogSettings)
    {
        // A package "music" of the kind LocalFileSystem gives
        // "../LocalBuiltBundles/music/[BuildTarget]"; the brackets stay in the text until
        // EvaluatePath.
        var path = catalogSettings.location switch
        {
            CKBundleLocation.Remote =>
                $"{ConfigurationProvider.Instance?.GetConfiguration<ServerConfiguration>()?.ContentAddress.TrimEnd('/')}/"
                + $"{VantorInitializer.ProgramVersion}/{catalogSettings.name}/[{BuildTarget}]",
            CKBundleLocation.LocalFileSystem => $"../LocalBuiltBundles/{catalogSettings.name}/[{BuildTarget}]",
            CKBundleLocation.CustomLocation => catalogSettings.customLocation,
            var location => throw new ArgumentOutOfRangeException(nameof(location), location, "No content lies there."),
        };
        // Throws on a platform that the table lacks, where GetBuildTargetName would give null.
        var target = RuntimePlatformToBuildTarget.First(platform => RuntimeInformation.IsOSPlatform(platform.Key)).Value;
        // Must be set before EvaluatePath, which needs it for the "[BuildTarget]" in the pattern.
        Runtime.Current.Content.Properties[BuildTarget] = target;
        return Runtime.Current.Content.EvaluatePath(path);
    }
}
