using System.Globalization;

namespace Zell.Clankers.Bots;

/// <summary>Writes times for developers.</summary>
public static class TimerUtils
{
    /// <param name="seconds">The time.</param>
    /// <param name="format">
    /// How the text looks, as "#0:00.0" for minutes, seconds and tenths. Without minutes there is a colon before the fraction.
    /// </param>
    public static string FloatToTime(float seconds, string format)
    {
        var pattern = format switch
        {
            "00.0" => "{1:00}:{2:0}",
            "00.00" => "{1:00}:{3:00}",
            "00.000" => "{1:00}:{4:000}",
            "#0.0" => "{1:#0}:{2:0}",
            "#00.000" => "{1:#00}:{4:000}",
            "#00:00" => "{0:#00}:{1:00}",
            "#0:00" => "{0:#0}:{1:00}",
            "#0:00.0" => "{0:#0}:{1:00}.{2:0}",
            "#0:00.00" => "{0:#0}:{1:00}.{3:00}",
            "#0:00.000" => "{0:#0}:{1:00}.{4:000}",
            "0:00.0" => "{0:0}:{1:00}.{2:0}",
            "0:00.00" => "{0:0}:{1:00}.{3:00}",
            "0:00.000" => "{0:0}:{1:00}.{4:000}",
            _ => "error",
        };
        return string.Format(
            CultureInfo.InvariantCulture,
            pattern,
            MathF.Floor(seconds / 60),
            MathF.Floor(seconds) % 60,
            MathF.Floor(seconds * 10 % 10),
            MathF.Floor(seconds * 100 % 100),
            MathF.Floor(seconds * 1000 % 1000));
    }
}
