/*
 * Switches the target object on while the time lies within at least one of the track's clips, and
 * off otherwise, deciding anew at each Apply.
 */
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>Its object is there while a clip plays, and gone in between.</summary>
public sealed class ActivationTrack : TimelineTrack<TimelineClip>
{
    public override Type TargetType => typeof(SceneObject);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new Mixer(this);

    private sealed class Mixer(ActivationTrack track) : TimelineMixer
    {
        public override void Apply(object? target, float time)
        {
            // Stays false for a track without clips, so its object is switched off throughout.
            var isThere = false;
            foreach (var clip in track.Clips)
            {
                isThere |= clip.Contains(time);
            }

            (target as SceneObject)?.SetActive(isThere);
        }
    }
}
