using System.Collections;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Plays the timelines of screens, as step routines. Up to its first marker a timeline brings the screen in; from the second one on
/// it takes the screen away.
/// </summary>
public static class TimelinesHelper
{
    public static IEnumerator PlayInAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, TimelineDirector timeline, Action? onFinish) =>
        Play(currentAnimationsPlaying, timeline, 0, GetTimeFromTimelineMarker(timeline, 0), onFinish);

    public static IEnumerator PlayOutAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, TimelineDirector timeline, Action? onFinish) =>
        Play(currentAnimationsPlaying, timeline, GetTimeFromTimelineMarker(timeline, 1), timeline.Duration, onFinish);

    /// <summary>Plays it whole.</summary>
    public static IEnumerator PlayAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, TimelineDirector timeline, Action? onFinish) =>
        Play(currentAnimationsPlaying, timeline, 0, timeline.Duration, onFinish);

    public static float GetTimeFromTimelineMarker(TimelineDirector timeline, int markerIndex) => timeline.MarkerTime(markerIndex);

    /// <summary>Whoever plays it may go in the middle, with its scene: the keys of others must not wait for that for ever.</summary>
    private static IEnumerator Play(CurrentAnimationsPlaying playing, TimelineDirector timeline, float from, float to, Action? onFinish)
    {
        playing.TimelineAnimationStarted();
        try
        {
            timeline.Time = from;
            timeline.Play();
            yield return new WaitSeconds(to - from);
            timeline.Time = to;
            timeline.Hold();
        }
        finally
        {
            playing.TimelineAnimationFinished();
        }

        onFinish?.Invoke();
    }
}
