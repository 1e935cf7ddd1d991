/*
 * Tracks which managers can't reach the backend, and from this and two switches in the settings
 * decides whether an error window covers the screen. OnStart hooks up the settings; their updates
 * run through HandleSettings, which shows a blocking reason or calls Open to start the other three
 * managers. Failures arrive in Fail and set a bit in generalManagersErrorsFlags; answers arrive in
 * NoteAnswer and clear it. Show and HideIfAllIsWell change the window, and both need a view, so
 * without one nothing is subscribed.
 */
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Services;

/// <summary>
/// Keeps the player from going on while the backend is away or closed. The player's data are asked for once it is open; flow states
/// wait while <see cref="IsErrorWindowVisible"/>.
/// </summary>
public sealed class ConnectionManager : Behaviour
{
    /// <summary>None on a server, which has nobody to tell.</summary>
    public IMetaErrorPopupView? view;

    private static readonly Log<ConnectionManager> Log = new();

    private ApplicationSettingsManager applicationSettingsManager = null!;
    private PlayerAccountManager playerAccountManager = null!;
    private InventoryManager inventoryManager = null!;
    private MetaConfigManager metaConfigManager = null!;
    private IBreadcrumbs breadcrumbs = null!;
    private BasicGameStateNotifier notifier = null!;
    /// <summary>
    /// One bit for each manager whose failure hasn't been followed by an answer. Settings and
    /// inventory both failing gives 1 | 4 = 5; when the inventory answers, 5 &amp; ~4 = 1 remains
    /// and the window stays.
    /// </summary>
    private ManagersBitMask generalManagersErrorsFlags;
    private bool isOpen;

    /// <summary>Who can't reach the backend.</summary>
    [Flags]
    private enum ManagersBitMask : ushort
    {
        None = 0,
        ApplicationSettingsManagerMask = 1,
        PlayerAccountManagerMask = 2,
        InventoryManagerMask = 4,
        MetaConfigManagerMask = 8,
    }

    private bool IsKillSwitchOn => IsOn(ApplicationSettings.MarketingTestKillSwitch);

    private bool IsUnderMaintenance => IsOn(ApplicationSettings.UnderMaintenance);

    public bool IsErrorWindowVisible() => view is not null && view.IsVisible();

    [Inject]
    public void DoInject(
        PlayerAccountManager playerAccount,
        InventoryManager inventory,
        MetaConfigManager metaConfig,
        IBreadcrumbs breadcrumbsLog,
        ApplicationSettingsManager applicationSettings,
        BasicGameStateNotifier gameStateNotifier)
    {
        (playerAccountManager, inventoryManager, metaConfigManager) = (playerAccount, inventory, metaConfig);
        (breadcrumbs, applicationSettingsManager, notifier) = (breadcrumbsLog, applicationSettings, gameStateNotifier);
    }

    protected override void OnStart()
    {
        // Returning before the injection leaves the manager fields null, which OnDestroy has to
        // allow for.
        if (view is null)
        {
            return;
        }

        this.Inject(ContextId.Main);
        applicationSettingsManager.OnApplicationSettingsUpdated += HandleSettings;
        applicationSettingsManager.OnApplicationSettingsRequestFailed += () => Fail(ManagersBitMask.ApplicationSettingsManagerMask);
        notifier.GameStateChanged += HandleGameState;
        // Settings that arrived before the subscription raised no event here, so they are handled
        // by hand.
        if (applicationSettingsManager.IsReady())
        {
            HandleSettings();
        }
    }

    protected override void OnDestroy()
    {
        if (notifier is not null)
        {
            notifier.GameStateChanged -= HandleGameState;
        }
    }

    private void HandleSettings()
    {
        // Clears the settings bit first; otherwise HideIfAllIsWell below would still see the old
        // failure and keep the window. After such a failure this calls RetryNow on the other
        // managers even before Open has run their Init.
        NoteAnswer(ManagersBitMask.ApplicationSettingsManagerMask);
        if (IsKillSwitchOn)
        {
            Show(MetaErrorType.MARKETING_TEST_KILL_SWITCH);
        }
        else if (IsUnderMaintenance)
        {
            Show(MetaErrorType.MAINTENANCE);
        }
        else
        {
            HideIfAllIsWell();
            Open();
        }
    }

    /// <summary>The first time that nothing blocks the game: from now on its data are kept up to date.</summary>
    private void Open()
    {
        // Each settings update without a block comes through here; a second pass would subscribe
        // the handlers twice.
        if (isOpen)
        {
            return;
        }

        isOpen = true;
        playerAccountManager.OnPlayerAccountUpdated += () => Recover(ManagersBitMask.PlayerAccountManagerMask);
        playerAccountManager.OnPlayerAccountRequestFailed += () => Fail(ManagersBitMask.PlayerAccountManagerMask);
        inventoryManager.OnInventoryUpdated += () => Recover(ManagersBitMask.InventoryManagerMask);
        inventoryManager.OnInventoryRequestFailed += () => Fail(ManagersBitMask.InventoryManagerMask);
        metaConfigManager.OnConfigUpdated += () => Recover(ManagersBitMask.MetaConfigManagerMask);
        metaConfigManager.OnConfigRequestFailed += () => Fail(ManagersBitMask.MetaConfigManagerMask);
        // Init follows the subscriptions, so that an answer or failure it raises at once isn't
        // missed.
        playerAccountManager.Init();
        inventoryManager.Init();
        metaConfigManager.Init();
    }

    private void Fail(ManagersBitMask manager)
    {
        generalManagersErrorsFlags |= manager;
        ShowFailures(notifier.CurrentState);
    }

    private void HandleGameState(BasicGameStateNotifier.GameStates state)
    {
        // Brings up after a match a failure that was kept quiet during it: the bit stayed set
        // though ShowFailures showed nothing.
        if (generalManagersErrorsFlags != ManagersBitMask.None)
        {
            ShowFailures(state);
        }
    }

    /// <summary>A match has a server of its own, which may be well: the screen after it tells.</summary>
    private void ShowFailures(BasicGameStateNotifier.GameStates state)
    {
        if (state != BasicGameStateNotifier.GameStates.InGame)
        {
            Show(MetaErrorType.GENERIC_CONNECTION_ERROR);
        }
    }

    private void Recover(ManagersBitMask manager)
    {
        NoteAnswer(manager);
        HideIfAllIsWell();
    }

    /// <summary>Where one gets an answer again the others will: nobody is kept waiting for the longest of their waits.</summary>
    private void NoteAnswer(ManagersBitMask manager)
    {
        // Read before the bit is cleared, and the bit is cleared before the retries: an answer
        // from the same manager within RetryNow then finds no bit and starts no further round.
        var isBack = generalManagersErrorsFlags.HasFlag(manager);
        generalManagersErrorsFlags &= ~manager;
        if (isBack)
        {
            applicationSettingsManager.RetryNow();
            playerAccountManager.RetryNow();
            inventoryManager.RetryNow();
            metaConfigManager.RetryNow();
        }
    }

    private void Show(MetaErrorType errorType)
    {
        // The lower number wins, so a connection error (2) arriving during maintenance (1) leaves
        // the maintenance message: Min(2, 1) = 1. Against NONE (3) the new reason wins.
        var shown = (MetaErrorType)Math.Min((int)errorType, (int)view!.GetCurrentErrorType());
        breadcrumbs.Log(shown switch
        {
            MetaErrorType.MARKETING_TEST_KILL_SWITCH => "Show Marketing Test Kill Switch Message",
            MetaErrorType.MAINTENANCE => "Show On Maintenance Message",
            _ => "Show Generic Connection Error Message",
        });
        view.ShowMessage(shown);
    }

    private void HideIfAllIsWell()
    {
        // The other reasons are checked too, since a recovery concerns one manager: an inventory
        // answer must not uncover the game during maintenance.
        if (view!.IsVisible() && generalManagersErrorsFlags == ManagersBitMask.None && !IsKillSwitchOn && !IsUnderMaintenance)
        {
            breadcrumbs.Log("Hide Error Message");
            view.Hide();
        }
    }

    /// <summary>A switch that nobody set, or not to a value, is on: better closed than open by mistake.</summary>
    private bool IsOn(string switchName)
    {
        try
        {
            return applicationSettingsManager.GetSettingValue(switchName, defaultValue: true);
        }
        catch (FormatException exception)
        {
            Log.Warning($"The setting {switchName} is neither true nor false: {exception.Message}");
            return true;
        }
    }
}
