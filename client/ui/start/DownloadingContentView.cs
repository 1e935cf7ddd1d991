using System.Globalization;
using Zell.Clankers.Start;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The picture of the start, which tells how much is here of what is being fetched.</summary>
public sealed class DownloadingContentView : Behaviour
{
    public const string InitializingText = "Initializing Addressables...";
    public const string DownloadingText = "Downloading Content...";

    private float previousValue = -100;
    private IDownloadProgress? preloadManager;

    public Label? statusText;
    public Label? percentageText;
    public Image? progressFillImage;

    public void SetPreloadManager(IDownloadProgress manager) => preloadManager = manager;

    public void SetVisible(bool visible) => Owner.SetActive(visible);

    protected override void OnStart()
    {
        statusText!.Text = DownloadingText;
        percentageText!.Text = "";
    }

    protected override void OnUpdate()
    {
        if (preloadManager is null)
        {
            return;
        }

        var progress = preloadManager.GetGlobalDownloadProgress();
        progressFillImage!.FillAmount = progress;
        if (MathF.Abs(previousValue - (100 * progress)) > 1)
        {
            previousValue = 100 * progress;
            percentageText!.Text = string.Create(CultureInfo.InvariantCulture, $"{(int)previousValue}%");
        }
    }
}
