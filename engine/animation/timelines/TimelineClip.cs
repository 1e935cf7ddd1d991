using Zell.Engine.Content;

namespace Zell.Engine.Animation;

/// <summary>A span of a track.</summary>
[Authored]
public class TimelineClip
{
    /// <summary>In seconds, as all times here.</summary>
    public float Start { get; set; }

    public float Duration { get; set; } = 1;

    /// <summary>How much of the clip's own time is left out at its beginning.</summary>
    public float ClipIn { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>How long its weight rises at the beginning.</summary>
    public float EaseIn { get; set; }

    /// <summary>How long its weight falls at the end.</summary>
    public float EaseOut { get; set; }

    public float End => Start + Duration;

    /// <summary>Whether the clip plays at that time of the timeline; its last moment belongs to it.</summary>
    public bool Contains(float time) => time >= Start && time <= End;

    /// <summary>The clip's own time.</summary>
    public float LocalTime(float time) => ClipIn + ((Math.Clamp(time, Start, End) - Start) * Speed);

    /// <summary>From 0 to 1; 0 outside the clip.</summary>
    public float Weight(float time)
    {
        if (!Contains(time))
        {
            return 0;
        }

        var rise = EaseIn > 0 ? (time - Start) / EaseIn : 1;
        var fall = EaseOut > 0 ? (End - time) / EaseOut : 1;
        return Math.Clamp(Math.Min(rise, fall), 0, 1);
    }
}
