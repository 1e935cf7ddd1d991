namespace Zell.Engine.Animation;

/// <summary>A track at work: it has a memory from the director's first picture until the director stops.</summary>
public abstract class TimelineMixer
{
    /// <summary>Once, before the first picture.</summary>
    public virtual void Begin()
    {
    }

    /// <summary>Sets everything as it is at that time.</summary>
    /// <param name="target">What the track changes, or null if it isn't there.</param>
    /// <param name="time">The time of the timeline.</param>
    public abstract void Apply(object? target, float time);

    /// <summary>Once, when the director stops or goes.</summary>
    public virtual void End()
    {
    }
}
