using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>Writes durations. Whole days are left out.</summary>
public static class PrintTimerUtils
{
    /// <summary>Such as "01:02:05", or "05" for less than a minute.</summary>
    public static string GetPrintableTimeWithDotsSeparators(long seconds, bool forceShowHours, bool forceShowMinutes) =>
        Print(TimeSpan.FromSeconds(seconds), forceShowHours, forceShowMinutes, ":", ":", "");

    /// <summary>Such as "01h02m05s", or "05s" for less than a minute.</summary>
    public static string GetPrintableTimeWithHMS(long seconds, bool forceShowHours, bool forceShowMinutes) =>
        Print(FromSeconds(seconds), forceShowHours, forceShowMinutes, "h", "m", "s");

    /// <summary>A number that is too large for a duration counts as none.</summary>
    public static TimeSpan FromSeconds(long seconds)
    {
        try
        {
            return TimeSpan.FromSeconds(seconds);
        }
        catch (Exception exception) when (exception is OverflowException or ArgumentOutOfRangeException)
        {
            EngineLog.Error(exception.Message);
            return TimeSpan.Zero;
        }
    }

    private static string Print(TimeSpan time, bool hours, bool minutes, string afterHours, string afterMinutes, string afterSeconds)
    {
        var shownHours = hours || time.Hours > 0 ? $"{time.Hours:00}{afterHours}" : "";
        var shownMinutes = minutes || time.Hours > 0 || time.Minutes > 0 ? $"{time.Minutes:00}{afterMinutes}" : "";
        return $"{shownHours}{shownMinutes}{time.Seconds:00}{afterSeconds}";
    }
}
