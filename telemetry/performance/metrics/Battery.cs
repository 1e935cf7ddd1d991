using System.Globalization;

namespace Zell.Performance.PerformanceModule;

internal static class Battery
{
    private const string Folder = "/sys/class/power_supply";

    /// <summary>From 0 to 1; nothing where there is no battery, or the system doesn't tell by a file.</summary>
    internal static float? ReadLevel()
    {
        try
        {
            var file = Directory.Exists(Folder) ? Directory.GetDirectories(Folder, "BAT*").Order().FirstOrDefault() : null;
            return file is not null && float.TryParse(File.ReadAllText(Path.Combine(file, "capacity")), CultureInfo.InvariantCulture, out var percent)
                ? percent / 100
                : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
