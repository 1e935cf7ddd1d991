/*
 * Sets the alpha of a CanvasGroup from a track's clips. Begin copies each clip's template, Apply
 * works out one alpha from the copies and writes it, and End drops them. End does not write an
 * alpha, so the group keeps the last one it was given.
 */
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>Fades a part of the interface. Of several clips the last one counts.</summary>
public sealed class CanvasGroupTrack : TimelineTrack<CanvasGroupClip>
{
    public override Type TargetType => typeof(CanvasGroup);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new CanvasGroupMixerBehaviour(this);
}

public sealed class CanvasGroupClip : TemplateClip<CanvasGroupBehaviour>;

public sealed class CanvasGroupBehaviour : TimelineClipBehaviour
{
    public PostPlayback postPlaybackAction;

    /// <summary>Over the clip's length, from 0 to 1.</summary>
    public Curve alphaCurve = Curve.Linear(0, 0, 1, 1);

    /// <summary>What is shown before and after the clip.</summary>
    public enum PostPlayback
    {
        /// <summary>What was shown when the timeline began.</summary>
        Reset,
        StartAlpha,
        EndAlpha,
    }
}

internal sealed class CanvasGroupMixerBehaviour(CanvasGroupTrack track) : TimelineMixer
{
    private readonly List<CanvasGroupBehaviour> inputs = [];
    private float originalAlpha;
    private bool hasFirstFrameHappened;

    public override void Begin() => inputs.AddRange(track.Clips.Select(clip => clip.CreateBehaviour()));

    public override void Apply(object? target, float time)
    {
        if (target is not CanvasGroup group)
        {
            return;
        }

        // Must come before the write below: from the second call on, the group holds the mixer's
        // own value, not the one that Reset goes back to.
        originalAlpha = hasFirstFrameHappened ? originalAlpha : group.Alpha;
        hasFirstFrameHappened = true;
        var alpha = 0f;
        foreach (var input in inputs)
        {
            // Each input replaces the result of those before it, also outside its own time. With
            // clips at 0 to 1 and 2 to 3 seconds, the second on EndAlpha, time 0.5 shows the
            // second one's end alpha.
            alpha = input.Clip.Contains(time) ? input.alphaCurve.Evaluate(input.Progress(time)) : input.postPlaybackAction switch
            {
                CanvasGroupBehaviour.PostPlayback.EndAlpha => input.alphaCurve.Evaluate(1),
                CanvasGroupBehaviour.PostPlayback.StartAlpha => input.alphaCurve.Evaluate(0),
                CanvasGroupBehaviour.PostPlayback.Reset => originalAlpha,
                _ => alpha,
            };
        }

        group.Alpha = alpha;
    }

    public override void End()
    {
        inputs.Clear();
        hasFirstFrameHappened = false;
    }
}
