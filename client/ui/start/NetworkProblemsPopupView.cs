using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Says why the game can't start, mostly for want of a better line. The only way on is out.</summary>
public sealed class NetworkProblemsPopupView : Behaviour
{
    public Label? title;
    public Label? bodyText;
    public Button? button;
    public Disc? sign;

    /// <summary>For whatever isn't the line.</summary>
    public CanvasShape? otherSign;

    /// <summary>Set where the line is not to blame.</summary>
    public string? OtherReason { get; set; }

    public void SetVisible(bool visible)
    {
        Owner.SetActive(visible);
        Runtime.Current.Sounds.Play(visible ? "screen.popup" : "");
    }

    protected override void OnStart()
    {
        button!.Clicked += OnOkBtnClick;
        SetMessageText();
    }

    private static void OnOkBtnClick() => Runtime.Current.End(1);

    private void SetMessageText()
    {
        title!.Text = OtherReason is null ? "CONNECTION PROBLEMS" : "THE GAME CAN'T START";
        bodyText!.Text = OtherReason ?? "Your connection is unstable. Please try again later.";
        sign!.Icon = OtherReason is null ? sign.Icon : otherSign;
    }
}
