using Zell.Engine.Animation;

namespace Zell.Clankers.Ui;

/// <summary>The view of a whole screen, which one timeline brings in and takes away.</summary>
public abstract class ScreenView : ViewBehaviour
{
    public TimelineDirector inOutTimeline = null!;

    public void PlayInAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, Action? onFinish) =>
        StartRoutine(TimelinesHelper.PlayInAnimation(currentAnimationsPlaying, inOutTimeline, onFinish));

    public void PlayOutAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, Action? onFinish) =>
        StartRoutine(TimelinesHelper.PlayOutAnimation(currentAnimationsPlaying, inOutTimeline, onFinish));
}
