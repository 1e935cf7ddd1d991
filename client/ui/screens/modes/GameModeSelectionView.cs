using Orvane.Injection;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>What can be played, to choose from.</summary>
public sealed class GameModeSelectionView : ScreenView
{
    public UIButton playgroundButton = null!;
    public UIButton vorazAreVudeButton = null!;

    /// <summary>Marks on the cards: which mode is chosen.</summary>
    public SceneObject playgroundMark = null!;
    public SceneObject vorazAreVudeMark = null!;

    private LobbyViewProvider lobbyViewProvider = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;

    public Action? PlaygroundEvent { get; set; }

    public Action? VorazAreVudeEvent { get; set; }

    [Inject]
    public void DoInject(LobbyViewProvider lobbyViewProvider, CurrentAnimationsPlaying currentAnimationsPlaying) =>
        (this.lobbyViewProvider, this.currentAnimationsPlaying) = (lobbyViewProvider, currentAnimationsPlaying);

    public void SetSelected(GamemodeIdentifier mode)
    {
        playgroundMark.SetActive(mode == GamemodeIdentifier.FreeRoam);
        vorazAreVudeMark.SetActive(mode == GamemodeIdentifier.VorazAreVude);
    }

    public void PlayInAnimation(Action? onFinish) => PlayInAnimation(currentAnimationsPlaying, onFinish);

    public void PlayOutAnimation(Action? onFinish) => PlayOutAnimation(currentAnimationsPlaying, onFinish);

    protected override void OnAwake() => this.Inject(ContextId.Meta);

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        playgroundButton.Clicked += () => PlaygroundEvent?.Invoke();
        vorazAreVudeButton.Clicked += () => VorazAreVudeEvent?.Invoke();
        lobbyViewProvider.GetLobbyView()?.Set3DVisible(false);
    }
}
