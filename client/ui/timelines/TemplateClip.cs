using Zell.Engine.Animation;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>A clip whose settings each timeline that plays gets a copy of, as it also keeps there what it found out.</summary>
public abstract class TemplateClip<TBehaviour> : TimelineClip
    where TBehaviour : TimelineClipBehaviour, new()
{
    public TBehaviour Template { get; set; } = new();

    internal TBehaviour CreateBehaviour()
    {
        var copy = (TBehaviour)Template.Copy();
        copy.Clip = this;
        return copy;
    }
}

/// <summary>The settings of a clip, while it plays.</summary>
[Authored]
public abstract class TimelineClipBehaviour
{
    internal TimelineClip Clip { get; set; } = null!;

    internal TimelineClipBehaviour Copy() => (TimelineClipBehaviour)MemberwiseClone();

    /// <summary>How far the clip has come at that time of the timeline, from 0 to 1.</summary>
    internal float Progress(float time) => Clip.LocalTime(time) / Clip.Duration;

    /// <summary>Tells of a clip that can't move anything, as it has no length.</summary>
    internal bool HasLength(string kind)
    {
        if (Clip.Duration > 1e-6f)
        {
            return true;
        }

        EngineLog.Error($"A {kind} clip cannot have a duration of zero");
        return false;
    }
}
