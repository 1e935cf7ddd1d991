using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Goes on as soon as everything is known that the screens show.</summary>
public sealed class WaitForServerDataState : CKStateLogic
{
    private const float WaitTimeBetweenChecks = 0.5f;

    private readonly WaitSeconds pause = new(WaitTimeBetweenChecks);
    private ApplicationSettingsManager applicationSettingsManager = null!;
    private InventoryManager inventoryManager = null!;
    private MetaConfigManager metaConfigManager = null!;
    private PlayerAccountManager playerAccountManager = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;

    [Inject]
    public void DoInject(
        ApplicationSettingsManager applicationSettingsManager,
        InventoryManager inventoryManager,
        MetaConfigManager metaConfigManager,
        PlayerAccountManager playerAccountManager,
        ILocalPersistenceManager localPersistenceManager)
    {
        this.applicationSettingsManager = applicationSettingsManager;
        this.inventoryManager = inventoryManager;
        this.metaConfigManager = metaConfigManager;
        this.playerAccountManager = playerAccountManager;
        this.localPersistenceManager = localPersistenceManager;
    }

    public bool AreAllManagersSync() =>
        applicationSettingsManager.IsReady()
        && inventoryManager.IsReady()
        && playerAccountManager.IsReady()
        && metaConfigManager.IsReady()
        && localPersistenceManager.IsReady();

    protected override void OnStateEnter(int inPortIndex) => StaticLifecycleHub.GetInstance().StartStepRoutine(ContinueWhenReady());

    private IEnumerator ContinueWhenReady()
    {
        while (!AreAllManagersSync())
        {
            yield return pause;
        }

        StateSendSignal("Continue");
    }
}
