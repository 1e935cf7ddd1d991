using System.Globalization;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Start;

namespace Zell.Clankers.Road;

/// <summary>Asks new players for their name, and sends the others to the lobby.</summary>
public sealed class CheckInitPointState : CKStateLogic
{
    private bool fromLoad;

    [Inject]
    public ILocalPersistenceManager? LocalPersistenceManager { get; private set; }

    [Inject]
    public IdentityManager? IdentityManager { get; private set; }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex)
    {
        fromLoad = Owner.GetInputName(inPortIndex) == "InputFromLoad";
        CheckIfNewPlayer();
    }

    /// <summary>Accounts without a name of their own are called by their number.</summary>
    private void CheckIfNewPlayer()
    {
        var name = LocalPersistenceManager!.GetPlayerName();
        var isNew = name.Length == 0
            || name.Contains(IdentityManager!.GetCoreUserId().ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);
        StateSendSignal(isNew ? "NewPlayer" : fromLoad ? "OldPlayerFromLoad" : "OldPlayerFromMeta");
    }
}
