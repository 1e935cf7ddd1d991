using System.Globalization;
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Zell.Engine.Diagnostics;

/// <summary>
/// The machine that the program runs on, for whoever chooses by it or reports how the game does there. What only a window can know
/// stays empty without one.
/// </summary>
public sealed class DeviceInfo
{
    private static readonly (string Model, string Processor, int Frequency) Machine = Read();

    /// <summary>The maker's name for the machine; empty if it has none, as one that was put together at home.</summary>
    public string Model { get; init; } = Machine.Model;

    public string Type => "Desktop";

    public string Platform => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "OSX" : "Linux";

    public string System => RuntimeInformation.OSDescription;

    public string Processor => Machine.Processor;

    /// <summary>Megahertz; 0 if the system doesn't tell.</summary>
    public int ProcessorFrequency => Machine.Frequency;

    public int ProcessorCount => Environment.ProcessorCount;

    /// <summary>Megabytes.</summary>
    public int SystemMemory { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The graphics card as its driver calls it, without what drivers append to the name.</summary>
    public string GraphicsName { get; private set; } = "";

    /// <summary>Of the driver.</summary>
    public string GraphicsVersion { get; private set; } = "";

    /// <summary>The language of shaders, as a number such as 33.</summary>
    public int GraphicsShaderLevel { get; private set; }

    /// <summary>Megabytes; 0, as drivers don't tell.</summary>
    public int GraphicsMemory => 0;

    public float ScreenDpi { get; set; }

    /// <summary>Told by whoever opened the window.</summary>
    public void DescribeGraphics(string name, string version, int shaderLevel)
    {
        var end = name.IndexOf(" (", StringComparison.Ordinal);
        end = end < 0 ? name.Length : end;
        var slash = name.IndexOf('/', StringComparison.Ordinal);
        GraphicsName = name[..(slash < 0 ? end : Math.Min(end, slash))];
        (GraphicsVersion, GraphicsShaderLevel) = (version, shaderLevel);
    }

    private static (string Model, string Processor, int Frequency) Read()
    {
        if (OperatingSystem.IsLinux())
        {
            var processor = ReadLines("/proc/cpuinfo");
            return (ReadLines("/sys/class/dmi/id/product_name").FirstOrDefault("").Trim(), Find(processor, "model name"),
                float.TryParse(Find(processor, "cpu MHz"), CultureInfo.InvariantCulture, out var frequency) ? (int)frequency : 0);
        }

        if (OperatingSystem.IsWindows())
        {
            const string Hardware = @"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\";
            return (Registry.GetValue(Hardware + "BIOS", "SystemProductName", "") as string ?? "",
                Registry.GetValue(Hardware + @"CentralProcessor\0", "ProcessorNameString", "") as string ?? "",
                Registry.GetValue(Hardware + @"CentralProcessor\0", "~MHz", 0) as int? ?? 0);
        }

        return ("", RuntimeInformation.ProcessArchitecture.ToString(), 0);
    }

    private static string Find(string[] lines, string name) =>
        Array.Find(lines, line => line.StartsWith(name, StringComparison.Ordinal))?.Split(':')[^1].Trim() ?? "";

    private static string[] ReadLines(string path)
    {
        try
        {
            return File.ReadAllLines(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
