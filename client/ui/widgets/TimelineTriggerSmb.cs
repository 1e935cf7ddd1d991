/*
 * Starts a timeline director from its beginning when the animator enters the state. On the first
 * entry the state's name may select another timeline from the figure's overrides, and only then is
 * a director looked for, by the timeline that it holds. The director found is kept for later
 * entries and for the updates during the state; without one, entering only logs warnings and
 * updates do nothing.
 */
using Zell.Engine.Animation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Plays a timeline while a figure is in a state. The figure has directors for such timelines below its child "TimelineDirectors",
/// and may have other timelines than usual: see <see cref="AnimatorOverridesProvider"/>.
/// </summary>
public sealed class TimelineTriggerSmb : AnimatorStateBehaviour
{
    private const string TimelineDirectorsRootName = "TimelineDirectors";

    public Timeline? Timeline;

    /// <summary>Whether the timeline begins again with each round of the state's clip.</summary>
    public bool Loop;

    private TimelineDirector? timelineDirector;
    private int latestLoopCount;
    private bool firstTime = true;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        // Overrides are read once, and before the search below, which compares directors with the
        // Timeline that they may replace.
        if (firstTime)
        {
            firstTime = false;
            ApplyOverrides(state, animator.Get<AnimatorOverridesProvider>()?.overridesDefinition);
        }

        // A failed search leaves null, so the next entry searches again, and warns again.
        timelineDirector ??= FindTimelineDirector(animator);
        if (timelineDirector is null)
        {
            EngineLog.Warning($"The character has no timeline player: {animator.Owner.Name}");
        }
        else if (timelineDirector.Timeline is null)
        {
            EngineLog.Warning($"Timeline not assigned for: {animator.Owner.Name}");
        }
        else
        {
            latestLoopCount = 0;
            timelineDirector.Time = 0;
            timelineDirector.Play();
        }
    }

    public override void OnStateUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (Loop && timelineDirector is not null && state.NormalisedTime >= latestLoopCount)
        {
            latestLoopCount = (int)state.NormalisedTime;
            timelineDirector.Time = state.NormalisedTime - latestLoopCount;
        }
    }

    /// <summary>
    /// Keeps the Timeline already set if the provider's definition, the state's entry or the
    /// entry's timeline is missing.
    /// </summary>
    private void ApplyOverrides(AnimatorStateInfo state, AnimatorOverridesDefinition? definition) =>
        Timeline = definition?.Find(state.Name)?.timelineOverride ?? Timeline;

    private TimelineDirector? FindTimelineDirector(Animator animator)
    {
        if (animator.Transform.Find(TimelineDirectorsRootName) is not { } root)
        {
            EngineLog.Warning($"The character has timeline triggers, but its timeline players have not been created: {animator.Owner.Name}");
            return null;
        }

        var found = FindMyTimelineDirector(root);
        if (found is null)
        {
            EngineLog.Warning($"The character has timeline triggers, but no timeline player for '{Timeline?.Name}': {animator.Owner.Name}");
        }

        return found;
    }

    private TimelineDirector? FindMyTimelineDirector(Transform root)
    {
        foreach (var child in root.Children)
        {
            // Timeline is the one left after the overrides. If it is null, a director without a
            // timeline matches, which then leads to the warning about an unassigned timeline
            // instead of playing.
            if (child.Owner.Get<TimelineDirector>() is { } director && director.Timeline == Timeline)
            {
                return director;
            }
        }

        return null;
    }
}
