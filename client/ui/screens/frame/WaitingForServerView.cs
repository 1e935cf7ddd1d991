using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>
/// Covers the screen while the player waits for a server, and says what for. Presses are caught at once, but of a short wait nothing is
/// seen: the picture would only blink.
/// </summary>
public sealed class WaitingForServerView : ViewBehaviour
{
    private const float ShortWait = 0.5f;

    private float waited;

    public CanvasGroup group = null!;

    public Label message = null!;

    /// <summary>Goes once something went wrong.</summary>
    public WaitingWheel? wheel;

    /// <summary>Comes then, on the other side of the message. It takes the message away, as does a press beside it.</summary>
    public UIButton? okButton;

    public UIButton? surroundings;

    public void SetMessage(string text)
    {
        message.Text = text;
        ShowError(false);
    }

    /// <summary>Says what went wrong, until the next press.</summary>
    public void SetError(string text)
    {
        SetMessage(text);
        ShowError(true);
        Runtime.Current.Sounds.Play("screen.error");
    }

    public void SetVisible(bool visible) => Owner.SetActive(visible);

    /// <summary>Is seen from now on, however short the wait: below it the screen changes.</summary>
    public void Cover() => (waited, group.Alpha) = (ShortWait, 1);

    protected override void OnEnable() => (waited, group.Alpha) = (0, 0);

    protected override void OnUpdate()
    {
        waited += Runtime.Current.Time.DeltaTime;
        group.Alpha = waited >= ShortWait || okButton is { Owner.IsActive: true } ? 1 : 0;
    }

    private void ShowError(bool isError)
    {
        const float Margin = 24;
        const float Room = 96;
        wheel?.Owner.SetActive(!isError);
        okButton?.Owner.SetActive(isError);
        message.Rect.AnchoredPosition = new Vector2(isError ? -Margin - Room : -Margin, 0);
    }

    protected override void OnAwake()
    {
        if (surroundings is not null)
        {
            surroundings.Clicked += () => SetVisible(wheel is { Owner.IsActive: true });
        }

        if (okButton is not null)
        {
            okButton.Clicked += () => SetVisible(false);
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
        fillAmountText.Text = Texts.Share(current, total);
    }

    public void SetVisible(bool visible) => Owner.SetActive(visible);
}
