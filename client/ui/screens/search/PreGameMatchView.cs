using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>What a player sees while others are looked for: the game mode on a card, and on a panel how the search goes.</summary>
public sealed class PreGameMatchView : ViewBehaviour
{
    private const double SecondsPerTip = 8;

    public Image gameModeImage = null!;
    public Label gameModeTitle = null!;
    public Label gameModeObjective = null!;
    public Chip progressText = null!;
    public Label tipText = null!;
    public Label timerText = null!;
    public UIButton cancelButton = null!;
    public GameModesUIAssetsConfiguration gameModesUiAssetsConfiguration = null!;

    /// <summary>Turns while the search goes on.</summary>
    public SceneObject searching = null!;

    /// <summary>Follows it when a match was found.</summary>
    public SceneObject found = null!;

    /// <summary>Before the number of those who play.</summary>
    public CanvasShape playersIcon = null!;

    /// <summary>Worth knowing for a match: one after the other.</summary>
    public List<string> tips = [];

    private int tip;
    private double nextTipAt;

    public event Action? CancelEvent;

    public void SetTimer(string text) => timerText.Text = text;

    public void SetProgressText(string text) => progressText.Text = text;

    public void SetGameModeTitle(string title) => gameModeTitle.Text = title;

    public void SetGameModeObjective(string objective) => gameModeObjective.Text = objective;

    public void SetTip(string tip) => tipText.Text = tip;

    public void SetGameImage(GamemodeIdentifier gameMode) => gameModeImage.Picture = gameModesUiAssetsConfiguration.GetGameModeSprite(gameMode);

    public void HideCancelButton()
    {
        cancelButton.Owner.SetActive(false);
        searching.SetActive(false);
        found.SetActive(true);
        (progressText.Icon, progressText.Size) = (playersIcon, 72);
    }

    public void HideTimer() => timerText.Owner.SetActive(false);

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        cancelButton.Clicked += OnCancelClicked;
        tip = Random.Shared.Next(Math.Max(1, tips.Count));
    }

    protected override void OnUpdate()
    {
        if (tips.Count > 0 && Runtime.Current.Time.Now >= nextTipAt)
        {
            SetTip(tips[tip++ % tips.Count]);
            nextTipAt = Runtime.Current.Time.Now + SecondsPerTip;
        }
    }

    private void OnCancelClicked() => CancelEvent?.Invoke();
}
