using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>What a player sees of the start. A server has none of it, and must not even load the classes.</summary>
internal sealed class StartScreen(SceneObject views)
{
    private readonly NetworkProblemsPopupView problems = views.GetAllInChildren<NetworkProblemsPopupView>(includeInactive: true)[0];

    public DownloadingContentView Download { get; } = views.GetInChildren<DownloadingContentView>()!;

    public ITransitionView Transition { get; } = views.GetInChildren<UITransitionView>()!;

    public void ShowProgress(IDownloadProgress progress) => Download.SetPreloadManager(progress);

    public void HideProgress() => Download.SetVisible(false);

    /// <param name="otherReason">Nothing if it is the line.</param>
    public void ShowProblems(string? otherReason)
    {
        Transition.SetMessage("");
        problems.OtherReason = otherReason;
        problems.SetVisible(true);
    }
}
