/*
 * Poses a ClipPlayer at the timeline's time. The track makes a mixer, which samples the clips in
 * track order on each Apply. It reads their templates directly and keeps nothing between calls.
 */
using Zell.Engine.Animation;

namespace Zell.Clankers.Ui;

/// <summary>Plays clips of a <see cref="ClipPlayer"/>'s kind inside a timeline; one that is shorter than its place begins again.</summary>
public sealed class AnimationClipTrack : TimelineTrack<AnimationClipClip>
{
    public override Type TargetType => typeof(ClipPlayer);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new AnimationClipMixerBehaviour(this);
}

public sealed class AnimationClipClip : TemplateClip<AnimationClipBehaviour>;

public sealed class AnimationClipBehaviour : TimelineClipBehaviour
{
    public AnimationClip? animationClip;
}

internal sealed class AnimationClipMixerBehaviour(AnimationClipTrack track) : TimelineMixer
{
    public override void Apply(object? target, float time)
    {
        if (target is not ClipPlayer player)
        {
            return;
        }

        foreach (var clip in track.Clips)
        {
            // The weight only lets a clip in or keeps it out; it does not blend the sampled pose.
            if (clip.Template.animationClip is not { } animation || clip.Weight(time) <= 0)
            {
                continue;
            }

            if (player[animation.Name] is not { } state)
            {
                player.Clips.Add(animation);
                state = player[animation.Name]!;
            }

            // The remainder starts a short animation again: at local time 2.5, one of length 1 is
            // sampled at 0.5. Length 0 would give NaN, so 0 is used.
            state.Time = state.Length > 0 ? clip.LocalTime(time) % state.Length : 0;
            state.Sample();
        }
    }
}
