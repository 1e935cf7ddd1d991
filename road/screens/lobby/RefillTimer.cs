using Zell.Engine;

namespace Zell.Clankers.Road;

/// <summary>Counts down to the next full bag, second by second.</summary>
internal sealed class RefillTimer
{
    private double? end;
    private long shown;

    /// <param name="seconds">Until it is full; nothing if it is.</param>
    public void Start(long? seconds)
    {
        end = seconds is { } left ? Runtime.Current.Time.RealTimeSinceStart + left : null;
        shown = seconds ?? 0;
    }

    /// <summary>Whether another second has passed; the last one only once.</summary>
    public bool Update(out long seconds)
    {
        seconds = end is { } time ? Math.Max(0, (long)Math.Ceiling(time - Runtime.Current.Time.RealTimeSinceStart)) : shown;
        var isNew = end is not null && seconds != shown;
        shown = seconds;
        end = seconds == 0 ? null : end;
        return isNew;
    }
}
