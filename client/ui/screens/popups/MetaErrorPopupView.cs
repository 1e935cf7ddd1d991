using Zell.Clankers.Services;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Covers every screen while the player can't go on, and says why. It goes by itself.</summary>
public sealed class MetaErrorPopupView : ViewBehaviour, IMetaErrorPopupView
{
    /// <summary>All that is seen of it.</summary>
    public SceneObject canvas = null!;

    public Label title = null!;
    public Label subtitle = null!;
    public Label bodyText = null!;
    public Disc sign = null!;
    public CanvasShape connectionSign = null!;
    public CanvasShape maintenanceSign = null!;

    private MetaErrorType currentErrorType = MetaErrorType.NONE;

    public void ShowMessage(MetaErrorType errorType)
    {
        currentErrorType = errorType;
        var isConnection = errorType is MetaErrorType.GENERIC_CONNECTION_ERROR;
        title.Text = isConnection ? "Connection problems" : "Maintenance break";
        subtitle.Text = "";
        bodyText.Text = isConnection
            ? "Your connection is unstable. We’re trying to reconnect you with the server. Please wait."
            : "Sorry! We’re down for maintenance.";
        sign.Icon = isConnection ? connectionSign : maintenanceSign;
        canvas.SetActive(true);
    }

    public void Hide()
    {
        canvas.SetActive(false);
        currentErrorType = MetaErrorType.NONE;
    }

    public bool IsVisible() => canvas.IsActive;

    public MetaErrorType GetCurrentErrorType() => currentErrorType;

    protected override void OnStart() => CheckRequiredAttributes();
}
