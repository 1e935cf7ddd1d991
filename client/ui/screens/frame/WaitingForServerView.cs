using Zell.Engine;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>Covers the screen while the player waits for a server, and says what for.</summary>
public sealed class WaitingForServerView : ViewBehaviour
{
    public Label message = null!;

    /// <summary>Goes once something went wrong; the next press then takes the message away.</summary>
    public WaitingWheel? wheel;

    public UIButton? surroundings;

    public void SetMessage(string text)
    {
        message.Text = text;
        wheel?.Owner.SetActive(true);
    }

    /// <summary>Says what went wrong, until the next press.</summary>
    public void SetError(string text)
    {
        SetMessage(text);
        wheel?.Owner.SetActive(false);
        Runtime.Current.Sounds.Play("screen.error");
    }

    public void SetVisible(bool visible) => Owner.SetActive(visible);

    protected override void OnAwake()
    {
        if (surroundings is not null)
        {
            surroundings.Clicked += () => SetVisible(wheel is { Owner.IsActive: true });
        }
    }
}

/// <summary>A bar with its numbers.</summary>
public sealed class ProgressBarView : ViewBehaviour
{
    public Image fillImage = null!;
    public Label fillAmountText = null!;

    /// <summary>Whether it turns green as soon as there is enough.</summary>
    public bool turnsGreen = true;

    public void SetProgress(int current, int total)
    {
        fillImage.FillAmount = (float)current / total;
        fillImage.Color = turnsGreen && current >= total ? Palette.Good : Palette.Gold;
        fillAmountText.Text = $"{current}/{total}";
    }

    public void SetVisible(bool visible) => Owner.SetActive(visible);
}
