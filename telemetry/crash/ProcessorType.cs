using System.Runtime.InteropServices;

namespace Zell.CrashAnalytics;

internal static class ProcessorType
{
    /// <summary>What reports call it; nothing for the kind that nearly everybody has.</summary>
    internal static string? Name => RuntimeInformation.ProcessArchitecture switch
    {
        Architecture.Arm64 => "arm64-v8a",
        Architecture.Arm or Architecture.Armv6 => "armv7a",
        _ => null,
    };
}
