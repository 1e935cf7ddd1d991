using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Lets the player choose what PLAY leads to.</summary>
public sealed class GameModeSelectionState : CKStateLogicBehaviour
{
    public GameModeSelectionView view = null!;

    private ILocalPersistenceManager localPersistenceManager = null!;
    private MetaTopHudView metaTopHudView = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;

    [Inject]
    public void DoInject(
        ILocalPersistenceManager localPersistenceManager,
        MetaTopHudView metaTopHudView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines) =>
        (this.localPersistenceManager, this.metaTopHudView, this.acrossScreensBackgroundTimelines) =
            (localPersistenceManager, metaTopHudView, acrossScreensBackgroundTimelines);

    public void PlayGroundSelected() => Choose(GamemodeIdentifier.FreeRoam);

    public void VorazAreVudeSelected() => Choose(GamemodeIdentifier.VorazAreVude);

    public void GoBack()
    {
        (view.PlaygroundEvent, view.VorazAreVudeEvent) = (null, null);
        (metaTopHudView.BackEvent, metaTopHudView.HomeEvent) = (null, null);
        acrossScreensBackgroundTimelines.PlayFromGameModesToLobbyBackgroundAnimation();
        view.PlayOutAnimation(() => StateSendSignal("Lobby"));
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex)
    {
        view.SetSelected(localPersistenceManager.GetGameModeSelected());
        view.PlayInAnimation(AddListeners);
    }

    private void AddListeners()
    {
        view.PlaygroundEvent += PlayGroundSelected;
        view.VorazAreVudeEvent += VorazAreVudeSelected;
        metaTopHudView.BackEvent += GoBack;
        metaTopHudView.HomeEvent += GoBack;
    }

    private void Choose(GamemodeIdentifier mode)
    {
        localPersistenceManager.SetGameMode(mode);
        view.SetSelected(mode);
        GoBack();
    }
}
