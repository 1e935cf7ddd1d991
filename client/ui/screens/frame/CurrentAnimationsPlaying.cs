namespace Zell.Clankers.Ui;

/// <summary>Counts the transitions that play. While there is any, the keys of the screens do nothing.</summary>
public sealed class CurrentAnimationsPlaying
{
    private int animationsAmount;

    public event Action? DisableInput;

    public event Action? EnableInput;

    public bool IsAnimationPlaying() => animationsAmount > 0;

    public void TimelineAnimationStarted()
    {
        animationsAmount++;
        DisableInput?.Invoke();
    }

    public void TimelineAnimationFinished()
    {
        animationsAmount--;
        if (animationsAmount == 0)
        {
            EnableInput?.Invoke();
        }
    }
}
