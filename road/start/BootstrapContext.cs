using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Automation;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Constants;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Vantor;
using static Zell.Clankers.Tracking.InstallFunnelManager;

namespace Zell.Clankers.Road;

/// <summary>
/// Brings the program from its first scene to the main one: carries out the steps of the start, logs the player in and fetches what is
/// missing. What it binds is there for the whole program.
/// </summary>
public sealed class BootstrapContext : ContextRoot
{
    private const float SecondsBeforeWords = 0.7f;
    private const string NoAccount = "Your account can't be kept here. Is the disk full, or the folder of the game closed to you?";

    private readonly EndAfterCrash endAfterCrash = new();
    private IBreadcrumbs breadcrumbs = null!;
    private InstallFunnelManager? funnel;
    private InjectionContainer container = null!;
    private BasicGameStateNotifier gameState = null!;
    private StartScreen? screen;
    private bool hasFailed;

    /// <summary>Follows when everything is here.</summary>
    public ContentReference<Scene> initialScene = new("");

    /// <summary>The views of the start; a server doesn't make them.</summary>
    public ContentReference<SceneObject> views = new("");

    // Each has the steps of its start, and is switched off.
    public SceneObject? clientBootstrapper;
    public SceneObject? serverBootstrapper;

    /// <summary>Has the sounds loaded; switched off until they are on this machine.</summary>
    public SceneObject? audioTest;

    private bool IsServer { get; set; }

    public void Fail(string reason) => Fail(reason, reason);

    /// <summary>A player can't mend a file, but bring the game anew; the log has the rest.</summary>
    public void Fail(Exception exception) => Fail(
        exception.Message,
        exception is ContentException { File: { } file } ? $"{Path.GetFileName(file)} is damaged. Please install the game again." : exception.Message);

    protected override void SetupContainers()
    {
        container = AddContainer(new InjectionContainer(ContextId.Bootstrap));
        container.RegisterExtension<DisposablesContainerExtension>();
        container.Bind<BootstrapContext>().ToInstance(this);
        container.Bind<BasicGameStateNotifier>().ToSingleton();
        container.Bind<CommandLineArguments>().ToSingleton();
        container.Bind<ServerInfo>().ToSingleton();
        container.Bind<IStaticLifecycleHub>().ToInstance(StaticLifecycleHub.GetInstance());
        container.Bind<IdentityManager>().ToSingleton();
        container.Bind<IdentityConsoleCommands>().ToSingleton();
        container.Bind<MatchmakingPassword>().ToSingleton();
        container.Bind<ServerProcess>().ToSingleton();
        IsServer = container.Resolve<CommandLineArguments>().IsProvided(ServerInfo.ArgumentNames.StartServer);
        breadcrumbs = IsServer ? new BreadcrumbsManagerMock() : new BreadcrumbsManager();
        container.Bind<IBreadcrumbs>().ToInstance(breadcrumbs);
        TelemetryBindings.Bind(container);
        container.Bind<CKAddressablesRuntimeSettings>().ToInstance(CKAddressablesRuntime.RuntimeSettings);
        container.Bind<CKMultiCatalogAddressablesInitializer>().ToSingleton();
        container.Bind<AddressablesPreloadManager>().ToSingleton();
        gameState = container.Resolve<BasicGameStateNotifier>();
    }

    protected override void Init()
    {
        try
        {
            container.Bind<GameOptions>().ToInstance(GameOptions.Parse([.. container.Resolve<CommandLineArguments>().Words]));
            container.Resolve<ServerInfo>();
            container.Bind<ITransitionView>().ToInstance(IsServer ? new NoTransitionView() : MakeScreen());
        }
        catch (Exception exception)
        {
            Fail(exception);
            return;
        }

        container.Resolve<GameFlowConsoleCommands>();
        container.Resolve<HeadlessClientManager>().StartHeadLessClientAutomationIfNeeded();
        Bootstrapper.OnInitializationError += OnBootstrapperFailed;
        var steps = (IsServer ? serverBootstrapper : clientBootstrapper)!;
        steps.Transform.SetParent(null);   // as they outlive this scene
        steps.SetActive(true);
        if (Bootstrapper.IsInitialized)
        {
            OnBootstrapperInitialized();
        }
        else
        {
            Bootstrapper.OnInitialized += OnBootstrapperInitialized;
        }
    }

    protected override void OnUpdate()
    {
        if (Bootstrapper.Instance?.GetInitializer<CrashReporterInitializer>()?.CrashReporter is { HasCrashed: true }
            && endAfterCrash.IsDue(gameState.CurrentState))
        {
            Runtime.Current.End(1);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Bootstrapper.OnInitialized -= OnBootstrapperInitialized;
        Bootstrapper.OnInitializationError -= OnBootstrapperFailed;
    }

    /// <summary>Shows the player that the program can't start, or ends it where nobody looks.</summary>
    /// <param name="reason">For the log.</param>
    /// <param name="shown">For the player; nothing if it is the line.</param>
    private void Fail(string reason, string? shown)
    {
        EngineLog.Error($"The program can't start. {reason}");
        if (hasFailed)
        {
            return;
        }

        hasFailed = true;
        if (screen is null)
        {
            Runtime.Current.End(1);
        }
        else
        {
            screen.ShowProblems(shown);
        }
    }

    private static void OnFinish(BootstrapContext context, Exception? exception)
    {
        if (exception is not null)
        {
            context.Fail(exception);
        }
    }

    /// <summary>Apart, as a server would load the classes with the method that names them.</summary>
    private ITransitionView MakeScreen()
    {
        screen = new StartScreen(Runtime.Current.Content.Instantiate(views).Now());
        container.Bind<Ui.DownloadingContentView>().ToInstance(screen.Download);
        return screen.Transition;
    }

    private void OnBootstrapperFailed()
    {
        var step = Bootstrapper.Instance?.Initializers.Find(step => step is { HasFailedToInitialize: true });
        Fail($"{step?.GetType().Name ?? "Its list of steps"} has failed; the log says why.");
    }

    private void OnBootstrapperInitialized()
    {
        if (BindVantorModules())
        {
            this.StartSafeStepRoutine(InternalInit(), exception => OnFinish(this, exception));
        }
        else
        {
            Fail("The SDK is not ready.");
        }
    }

    /// <summary>A server speaks with the backend by calls of its own.</summary>
    private bool BindVantorModules()
    {
        if (IsServer)
        {
            container.Bind<VantorRunConfiguration>().ToInstance(new VantorRunConfiguration());
            container.Bind<IIdentity>().ToSingleton<IdentityMock>();
            container.Bind<IJsonRpc>().ToSingleton<JsonRpcMock>();
            TelemetryBindings.BindForServer(container);
            BindSecureApis();
            return true;
        }

        if (Bootstrapper.Instance!.GetInitializer<VantorInitializer>()
            is not { Identity: { } identity, JsonRpc: { } jsonRpc, SessionKeyProvider: { } sessionKeys, Tracking: { } tracking })
        {
            return false;
        }

        container.Bind<VantorRunConfiguration>().ToInstance(
            ConfigurationProvider.Instance?.GetConfiguration<VantorRunConfiguration>() ?? new VantorRunConfiguration());
        container.Bind<IIdentity>().ToInstance(identity);
        container.Bind<IJsonRpc>().ToInstance(jsonRpc);
        container.Bind<ISessionKeyProvider>().ToInstance(sessionKeys);
        container.Bind<ITracking>().ToInstance(tracking);
        TelemetryBindings.BindForPlayers(container);
        return true;
    }

    /// <summary>A server speaks with the backend by calls that it signs, if there is one.</summary>
    private void BindSecureApis()
    {
        if (JsonRpcApiFactory.IsInitialized)
        {
            var backend = ConfigurationProvider.Instance!.GetConfiguration<EngineJsonRpcClientRuntimeConfiguration>();
            EngineLog.Info($"DGS is using {backend?.ServerUrl} for BackendAPI");
            container.Bind<IClankersMatchSecureApi>().ToInstance<IClankersMatchSecureApi>(JsonRpcApiFactory.Create<ClankersMatchSecureApi>());
            container.Bind<IClankersTrackingSecureApi>().ToInstance<IClankersTrackingSecureApi>(JsonRpcApiFactory.Create<ClankersTrackingSecureApi>());
            container.Bind<IClankersMatchSecureApiWrapper>().ToSingleton<ClankersMatchSecureApiWrapper>();
            container.Bind<IClankersTrackingSecureApiWrapper>().ToSingleton<ClankersTrackingSecureApiWrapper>();
        }
        else
        {
            container.Bind<IClankersMatchSecureApiWrapper>().ToSingleton<ClankersMatchSecureApiWrapperMock>();
            container.Bind<IClankersTrackingSecureApiWrapper>().ToSingleton<ClankersTrackingSecureApiWrapperMock>();
        }
    }

    private IEnumerator InternalInit()
    {
        var identity = container.Resolve<IdentityManager>();
        container.Resolve<IdentityConsoleCommands>();
        identity.LoginPlayer();
        for (var waited = 0f; !identity.IsDone; waited += Runtime.Current.Time.DeltaTime)
        {
            if (waited > SecondsBeforeWords)
            {
                screen?.Transition.SetMessage("Connecting...");
            }

            yield return null;
        }

        funnel = container.Resolve<InstallFunnelManager>();
        container.Resolve<CKPerformanceTrackingManager>().StartupScreenAppears("");
        if (!identity.IsPlayerLoggedIn())
        {
            breadcrumbs.Log("VantorLoginError");
            funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.VantorLoginError);
            Fail("Nobody could be logged in.", identity.HasFailedHere ? NoAccount : null);
            yield break;
        }

        funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.VantorLogin);
        var catalogs = container.Resolve<CKMultiCatalogAddressablesInitializer>();
        yield return catalogs;
        if (catalogs.Status != LoadStatus.Succeeded)
        {
            breadcrumbs.Log("AddressablesInitializedError");
            funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.AddressablesInitializedError);
            Fail($"The catalog '{catalogs.Result[0].CatalogPath}' can't be loaded.", shown: null);
            yield break;
        }

        funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.AddressablesInitialized);
        if (Runtime.Current.Sounds.IsHeard)
        {
            // Who can't have them plays with what the content itself has.
            SoundBankContent.Init();
            var banks = Runtime.Current.Content.LoadAll<SoundBankAsset>(nameof(AddressablesLabels.SoundBank));
            yield return banks;
            banks.Release();
            audioTest?.SetActive(true);
        }

        funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.AudioInitialized);

        yield return PreloadBundles();
    }

    private IEnumerator PreloadBundles()
    {
        var preload = container.Resolve<AddressablesPreloadManager>();
        preload.PreloadAddressablesWithLabel(AddressablesLabels.Preload);
        var transition = container.Resolve<ITransitionView>();

        // What is on this machine is ready within a few frames: then the title behind the curtain would only flicker by.
        for (var frame = 0; frame < 10 && !preload.IsDone; frame++)
        {
            yield return null;
        }

        var isTitleSeen = !preload.IsDone;
        if (isTitleSeen)
        {
            screen?.ShowProgress(preload);
            yield return transition.TransitionOut();
        }

        funnel!.TrackFunnelCheckPoint(InstallFunnelCheckPoint.downloadingAssets);
        yield return preload;
        if (preload.Status != LoadStatus.Succeeded)
        {
            breadcrumbs.Log("downloadingAssetsError");
            funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.downloadingAssetsError);
            Fail("Its content can't be had.", shown: null);
            yield break;
        }

        funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.downloadingAssetsDone);
        if (isTitleSeen)
        {
            yield return transition.TransitionIn();
        }

        transition.SetMessage("Getting the roof ready...");

        // It ends when the curtain opens on the first of its screens.
        container.Resolve<CKPerformanceTrackingManager>().StartLoadingTimeMeasurement(EnginePerformanceMetricContextId.MAIN_SCENE);
        var load = Runtime.Current.Content.LoadScene(initialScene);
        yield return load;
        if (load.Error is { } error)
        {
            Fail(error);
            yield break;
        }

        funnel.TrackFunnelCheckPoint(InstallFunnelCheckPoint.loadingLobbyDone);
        screen?.HideProgress();
    }
}
