using Zell.Clankers.Services;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Covers every screen while the player can't go on, and says why. It goes by itself.</summary>
public sealed class MetaErrorPopupView : ViewBehaviour, IMetaErrorPopupView
{
    /// <summary>All that is seen of it.</summary>
    public SceneObject canvas = null!;

    /// <summary>Holds at its first marker; from the second one on it takes the popup away.</summary>
    public TimelineDirector timeline = null!;

    public Label title = null!;
    public Label subtitle = null!;
    public Label bodyText = null!;
    public Disc sign = null!;
    public CanvasShape connectionSign = null!;
    public CanvasShape maintenanceSign = null!;

    private MetaErrorType currentErrorType = MetaErrorType.NONE;

    public void ShowMessage(MetaErrorType errorType)
    {
        var isNew = !IsVisible();
        currentErrorType = errorType;
        var isConnection = errorType is MetaErrorType.GENERIC_CONNECTION_ERROR;
        title.Text = isConnection ? "Connection problems" : "Maintenance break";
        subtitle.Text = "";
        bodyText.Text = isConnection
            ? "Your connection is unstable. We’re trying to reconnect you to the server. Please wait."
            : "Sorry! We’re down for maintenance.";
        sign.Icon = isConnection ? connectionSign : maintenanceSign;
        canvas.SetActive(true);
        if (isNew)
        {
            timeline.Time = 0;
            timeline.Play();
            Runtime.Current.Sounds.Play("screen.popup");
        }
    }

    /// <summary>It is still seen for a moment, but keeps nobody any more.</summary>
    public void Hide()
    {
        currentErrorType = MetaErrorType.NONE;
        timeline.Time = timeline.MarkerTime(1);
        timeline.Play();
    }

    public bool IsVisible() => currentErrorType != MetaErrorType.NONE;

    public MetaErrorType GetCurrentErrorType() => currentErrorType;

    protected override void OnStart() => CheckRequiredAttributes();

    protected override void OnUpdate()
    {
        if (!IsVisible() && canvas.IsActive && !timeline.IsPlaying)
        {
            canvas.SetActive(false);
        }
    }
}
