/*
 * Shows effects at the timeline's time instead of letting them run. Begin copies each clip's
 * template and looks for an effect that exists already. Apply makes those still missing through
 * the bound EffectSpawner, then shows each at its clip's local time, or stops it outside the clip.
 * End takes them all away, the found ones as well as the made ones.
 */
using Zell.Clankers.Rendering;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Shows effects as they are at the timeline's time, so that one can also look at them backwards or standing still.</summary>
public sealed class EffectDriverTrack : TimelineTrack<EffectDriverClip>
{
    public override Type TargetType => typeof(EffectSpawner);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new EffectDriverMixerBehaviour(this, director);
}

public sealed class EffectDriverClip : TemplateClip<EffectDriverBehaviour>
{
    /// <summary>What the effect is made from when the timeline begins.</summary>
    public SceneObject? EffectPrefab { get; set; }

    /// <summary>Or an effect that is there already, seen from the director.</summary>
    public string EffectInstance { get; set; } = "";
}

public sealed class EffectDriverBehaviour : TimelineClipBehaviour
{
    internal SceneObject? timelineDrivenEffectPrefab;
    internal TimelineDrivenEffect? timelineDrivenEffectInstance;

    /// <summary>Takes the effect away; what it left in the air ends by itself.</summary>
    internal void Destroy()
    {
        // An effect that is no longer alive is only forgotten.
        if (timelineDrivenEffectInstance is { IsAlive: true } effect)
        {
            foreach (var player in effect.Owner.GetAllInChildren<EffectPlayer>(includeInactive: true))
            {
                player.Owner.Destroy();
            }

            // Only sets a flag: the effect destroys its own object in an update once it has no
            // children left, so children without an EffectPlayer keep it there until they go.
            effect.DestroyWhenChildrenDie();
        }

        timelineDrivenEffectInstance = null;
    }
}

internal sealed class EffectDriverMixerBehaviour(EffectDriverTrack track, TimelineDirector director) : TimelineMixer
{
    private readonly List<EffectDriverBehaviour> inputs = [];

    public override void Begin()
    {
        foreach (var clip in track.Clips)
        {
            var input = clip.CreateBehaviour();
            input.timelineDrivenEffectPrefab = clip.EffectPrefab;
            // The path starts at the director. It stays null for an empty path, an object that
            // isn't found or one without a TimelineDrivenEffect; then the prefab, if there is one,
            // is used.
            input.timelineDrivenEffectInstance = clip.EffectInstance.Length == 0
                ? null
                : director.Transform.Find(clip.EffectInstance)?.Owner.Get<TimelineDrivenEffect>();
            inputs.Add(input);
        }
    }

    public override void Apply(object? target, float time)
    {
        if (target is not EffectSpawner effectSpawner)
        {
            return;
        }

        foreach (var input in inputs)
        {
            // Runs on the first Apply with a spawner, whatever the time: the effect of a clip that
            // begins at 10 seconds is made at once and kept stopped until then. As the instance is
            // kept, later calls make no second one.
            if (input.timelineDrivenEffectInstance is null && input.timelineDrivenEffectPrefab is not null)
            {
                input.timelineDrivenEffectInstance = effectSpawner.CreateEffect(input.timelineDrivenEffectPrefab);
            }

            if (input.Clip.Contains(time))
            {
                input.timelineDrivenEffectInstance?.PlayEffect(input.Clip.LocalTime(time));
            }
            else
            {
                input.timelineDrivenEffectInstance?.StopEffect();
            }
        }
    }

    public override void End()
    {
        inputs.ForEach(static input => input.Destroy());
        inputs.Clear();
    }
}
