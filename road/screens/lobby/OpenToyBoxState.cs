using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Animation;

namespace Zell.Clankers.Road;

/// <summary>Lets a toy box open. The lobby comes back below it meanwhile.</summary>
public sealed class OpenToyBoxState : CKStateLogic
{
    private LobbyView view = null!;
    private WaitingForServerView waitingForServerView = null!;

    [Inject]
    public void DoInject(LobbyView view, WaitingForServerView waitingForServerView) =>
        (this.view, this.waitingForServerView) = (view, waitingForServerView);

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex) => view.PlayOpenToyBox(End);

    /// <summary>From here on the box covers the lobby, in place of the waiting view.</summary>
    private void End(TimelineDirector timeline)
    {
        timeline.Played -= End;
        waitingForServerView.SetVisible(false);
        StateSendSignal("End");
    }
}
