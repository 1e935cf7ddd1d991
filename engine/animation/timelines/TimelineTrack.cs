using Zell.Engine.Content;

namespace Zell.Engine.Animation;

/// <summary>One object of a timeline and what happens to it. What a track remembers while it plays, its mixer holds.</summary>
[Authored]
public abstract class TimelineTrack
{
    /// <summary>The object, seen from the director: "Panel/Title"; empty for the director's own.</summary>
    public string Target { get; set; } = "";

    /// <summary>What the track changes: a scene object, its transform, or a kind of behaviour there.</summary>
    public abstract Type TargetType { get; }

    /// <summary>When its last clip ends.</summary>
    public abstract float End { get; }

    public abstract TimelineMixer CreateMixer(TimelineDirector director);
}

/// <summary>A track with clips of one kind.</summary>
public abstract class TimelineTrack<TClip> : TimelineTrack
    where TClip : TimelineClip
{
    public List<TClip> Clips { get; set; } = [];

    public override float End => Clips.Select(clip => clip.End).DefaultIfEmpty().Max();
}
