namespace Zell.Clankers.Ui;

/// <summary>Lets a view hear of its keys only while no screen is on its way in or out.</summary>
internal sealed class InputGate
{
    private readonly CurrentAnimationsPlaying playing;
    private readonly Action attach;
    private readonly Action detach;
    private bool isOpen;

    /// <param name="playing">Says when transitions play.</param>
    /// <param name="attach">Subscribes the view to its keys.</param>
    /// <param name="detach">The opposite.</param>
    public InputGate(CurrentAnimationsPlaying playing, Action attach, Action detach)
    {
        (this.playing, this.attach, this.detach) = (playing, attach, detach);
        playing.DisableInput += Close;
        playing.EnableInput += Open;
        if (!playing.IsAnimationPlaying())
        {
            Open();
        }
    }

    /// <summary>Once, when the view goes.</summary>
    public void Remove()
    {
        Close();
        playing.DisableInput -= Close;
        playing.EnableInput -= Open;
    }

    private void Open()
    {
        if (!isOpen)
        {
            isOpen = true;
            attach();
        }
    }

    /// <summary>Overlapping transitions close it several times.</summary>
    private void Close()
    {
        if (isOpen)
        {
            isOpen = false;
            detach();
        }
    }
}
