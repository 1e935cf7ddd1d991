/*
 * Opens the curtain on the download view, waits for the preload, then closes the curtain, hides
 * the view and sends signal 0.
 */
using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Shows how much of the content is here, until all of it is, or can't be had.</summary>
public sealed class PreloadAssetsState : CKStateLogic
{
    [Inject]
    public DownloadingContentView? DownloadContentView { get; private set; }

    [Inject]
    public ITransitionView? TransitionView { get; private set; }

    [Inject]
    public AddressablesPreloadManager? PreloadManager { get; private set; }

    protected override void OnStateEnter(int inPortIndex)
    {
        DownloadContentView!.SetVisible(true);
        StaticLifecycleHub.GetInstance().StartStepRoutine(Wait());
    }

    private IEnumerator Wait()
    {
        yield return TransitionView!.TransitionOut();
        // Goes on after a failed download as well, so the signal doesn't prove that the content is
        // here.
        yield return PreloadManager;
        yield return TransitionView.TransitionIn();
        // Hidden only once the curtain is closed, so the player doesn't see it vanish.
        DownloadContentView!.SetVisible(false);
        StateSendSignal(0);
    }
}
