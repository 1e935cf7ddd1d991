using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Asks a new player for a name. The card hangs there until it has one.</summary>
public sealed class IdCardView : ViewBehaviour
{
    public UIButton okButton = null!;
    public TextField inputField = null!;
    public TimelineDirector timeline = null!;

    /// <summary>Says why a name was refused; empty otherwise.</summary>
    public Label problemText = null!;

    /// <summary>The field is shorter beside the button.</summary>
    public RectTransform fieldPlace = null!;

    private LobbyViewProvider lobbyViewProvider = null!;
    private InstallFunnelManager installFunnelManager = null!;
    private bool isWriting;

    public Action? OkEvent { get; set; }

    public Action<string>? NameChangedEvent { get; set; }

    public Action? OnAnimationFinished { get; set; }

    [Inject]
    public void DoInject(LobbyViewProvider lobbyViewProvider, InstallFunnelManager installFunnelManager) =>
        (this.lobbyViewProvider, this.installFunnelManager) = (lobbyViewProvider, installFunnelManager);

    public void SetOkButtonVisible(bool visible)
    {
        okButton.Owner.SetActive(visible);
        fieldPlace.SizeDelta = fieldPlace.SizeDelta with { X = visible ? -136 : 0 };
    }

    /// <summary>Writes a name that the player may keep; the first letter replaces it.</summary>
    public void SuggestName(string name) => inputField.Suggest(name);

    /// <summary>Lets the player write at once.</summary>
    public void BeginWriting() => isWriting = inputField.IsInteractable = true;

    public void SetProblem(string text)
    {
        problemText.Text = text;
        if (text.Length > 0)
        {
            Runtime.Current.Sounds.Play("screen.error");
        }
    }

    /// <summary>Plays the timeline on from where the card waits.</summary>
    public IEnumerator ResumeTimeline()
    {
        isWriting = inputField.IsInteractable = false;
        Runtime.Current.Canvases.FocusOn(null);
        timeline.Play();
        yield return new WaitSeconds(timeline.Duration - timeline.Time);
        OnAnimationFinished?.Invoke();
    }

    /// <summary>Lets the card come back to where it waits.</summary>
    public void Return()
    {
        timeline.Time = 0;
        timeline.Play();
        BeginWriting();
    }

    /// <summary>The state writes a name at once.</summary>
    protected override void OnAwake()
    {
        CheckRequiredAttributes();
        this.Inject(ContextId.Meta);
        okButton.Clicked += () => OkEvent?.Invoke();
        inputField.Changed += name => NameChangedEvent?.Invoke(name);
        inputField.Began += () => installFunnelManager.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.InputFieldSelection);
        SetOkButtonVisible(false);
        lobbyViewProvider.GetLobbyView()?.SetCanvasVisible(false);
        lobbyViewProvider.GetLobbyView()?.Set3DVisible(false);
    }

    /// <summary>
    /// The field has the keyboard for as long as the card hangs there, unless a popup takes it: there is nothing else to type for. On a
    /// touch screen that would cover half of the card.
    /// </summary>
    protected override void OnLateUpdate()
    {
        var canvases = Runtime.Current.Canvases;
        var isFree = canvases.Focus is not { } focus || focus.Owner.GetInParents<IdCardView>() == this;
        if (isWriting && isFree && Runtime.Current.Devices.InUse != DeviceKind.Touch)
        {
            canvases.FocusOn(inputField);
        }
    }
}
