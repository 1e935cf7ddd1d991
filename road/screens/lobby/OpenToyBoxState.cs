using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Animation;

namespace Zell.Clankers.Road;

/// <summary>Lets a toy box open. The lobby comes back below it meanwhile.</summary>
public sealed class OpenToyBoxState : CKStateLogic
{
    private LobbyView view = null!;

    [Inject]
    public void DoInject(LobbyView view) => this.view = view;

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex) => view.PlayOpenToyBox(End);

    private void End(TimelineDirector timeline)
    {
        timeline.Played -= End;
        StateSendSignal("End");
    }
}
