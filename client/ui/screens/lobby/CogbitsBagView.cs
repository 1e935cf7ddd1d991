using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>What can still be won in matches, and when there is more.</summary>
public sealed class CogbitsBagView : ViewBehaviour
{
    public Label cogbitsAmountText = null!;
    public Label timerText = null!;

    public void SetCogbitsAmount(int current, int total) => cogbitsAmountText.Text = Texts.Share(current, total);

    public void SetTimer(long seconds) => timerText.Text = "Refresh in " + PrintTimerUtils.GetPrintableTimeWithHMS(seconds, false, false);

    /// <summary>A full bag needs no refill, and has room to say what it is for.</summary>
    public void SetTimerVisible(bool visible) => timerText.Text = visible ? timerText.Text : "Cogs fill toy boxes";
}

/// <summary>How far the next toy box is, or that there is one to open.</summary>
public sealed class ToyBoxInfoView : ViewBehaviour
{
    public ProgressBarView progressBarView = null!;

    /// <summary>Shown instead of the progress.</summary>
    public Engine.Scenes.SceneObject openButton = null!;

    public Label toyboxAmountText = null!;

    /// <summary>Turns gold when there is something to open.</summary>
    public UIButton key = null!;

    public void SetToyBoxAmount(int amount) => toyboxAmountText.Text = amount > 0 ? Texts.Number(amount) : "";

    public void ShowOpenButton() => Show(isOpen: true);

    public void ShowProgress(int current, int total)
    {
        Show(isOpen: false);
        progressBarView.SetProgress(current, total);
    }

    private void Show(bool isOpen)
    {
        progressBarView.SetVisible(!isOpen);
        openButton.SetActive(isOpen);
        key.Plastic = isOpen ? Plastic.Coin : Plastic.Plain;
    }
}
