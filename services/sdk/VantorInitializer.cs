using System.Collections;
using System.Reflection;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Vantor.Modules;

namespace Zell.Vantor;

/// <summary>
/// The start-up step that makes the modules of the SDK, each from those before it. One that can't be made ends the row, which the
/// program notices by what is missing: it still starts.
/// </summary>
public sealed class VantorInitializer : StartupInitializer
{
    private static readonly Log<VantorInitializer> Log = new();

    private Logger? logger;
    private Assert? assert;
    private TaskQueue? taskQueue;
    private AndroidActivityProvider? androidActivityProvider;
    private AndroidLifecycle? androidLifecycle;
    private Time? time;
    private Modules.Timer? timer;
    private HttpBase? httpBase;
    private HttpService? httpService;
    private Compress? compress;
    private SessionKeyProvider? sessionKeyProvider;
    private UrlRewriter? urlRewriter;
    private CuidProvider? cuidProvider;
    private FileIo? fileIo;
    private HiddenWebView? hiddenWebView;
    private FileSystem? fileSystem;
    private DeviceInfo? deviceInfo;
    private ZellHttpHeaders? zellHttpHeaders;
    private TrackingIdProvider? trackingIdProvider;
    private Persistence? persistence;
    private SignInSourceProvider? signInSourceProvider;
    private Modules.Path? path;
    private PlatformProvider? platformProvider;
    private UrlLauncher? urlLauncher;
    private Libzip? libzip;
    private DownloadBase? downloadBase;
    private Download? download;
    private PopupWebview? popupWebview;
    private AndroidInfo? androidInfo;
    private JsonRpc? jsonRpc;
    private Tracking? tracking;
    private Notification? notification;
    private Cloudstorage? cloudstorage;
    private Identity? identity;
    private LifecycleTracking? lifecycleTracking;
    private Modules.Monitor? monitor;
    private NamedEvents? namedEvents;
    private AbTest? abTest;
    private Service? service;
    private Ads? ads;
    private TermsOfService? termsOfService;
    private DirectMessage? directMessage;
    private CrashReporter.API.CrashReporter? crashReporter;
    private RightToBeForgotten? rightToBeForgotten;
    private Liveops? liveops;
    private HealthMonitor? healthMonitor;
    private SceneObject? lifecycleSceneObject;

    /// <summary>The player gets another variant of the game.</summary>
    public event AbTestDataChangedCallback? OnAbTestDataChanged;

    /// <summary>Three numbers; what the build adds behind them names its source.</summary>
    public static string ProgramVersion { get; } = typeof(VantorInitializer).Assembly
        .GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split('+')[0];

    public IJsonRpc? JsonRpc => jsonRpc;

    public ITracking? Tracking => tracking;

    public IIdentity? Identity => identity;

    public IService? Service => service;

    public IDirectMessage? DirectMessage => directMessage;

    public ICrashReporter? CrashReporter => crashReporter;

    public ICuidProvider? CuidProvider => cuidProvider;

    public ISignInSourceProvider? SignInSourceProvider => signInSourceProvider;

    public ISessionKeyProvider? SessionKeyProvider => sessionKeyProvider;

    public IAbTest? AbTest => abTest;

    public IZellHttpHeaders? ZellHttpHeaders => zellHttpHeaders;

    public ILiveops? Liveops => liveops;

    public IAds? Ads => ads;

    public INotification? Notification => notification;

    /// <summary>The backend's address; empty if the program answers itself.</summary>
    public string ServerUrl { get; private set; } = "";

    public override IEnumerator? Init()
    {
        try
        {
            CreateModules(ConfigurationProvider.Instance?.GetConfiguration<VantorRunConfiguration>()
                ?? throw new InvalidOperationException("There is no VantorRunConfiguration."));
        }
        catch (Exception exception)
        {
            Log.Error(exception, "The SDK is incomplete:", exception.Message);
        }

        CreateVantorLifecycle();
        yield return null;
    }

    public override void Destroy()
    {
        lifecycleSceneObject?.Destroy();
        lifecycleSceneObject = null;
        ReadOnlySpan<VantorModule?> lastFirst =
        [
            healthMonitor, liveops, rightToBeForgotten, crashReporter, directMessage, termsOfService, ads, service, abTest, namedEvents, monitor,
            lifecycleTracking, identity, cloudstorage, notification, tracking, jsonRpc, androidInfo, popupWebview, download, downloadBase, libzip,
            urlLauncher, platformProvider, path, signInSourceProvider, persistence, hiddenWebView, zellHttpHeaders, deviceInfo, fileSystem, fileIo,
            trackingIdProvider, cuidProvider, urlRewriter, sessionKeyProvider, compress, httpService, httpBase, timer, time, androidLifecycle,
            taskQueue, assert, logger, androidActivityProvider,
        ];
        foreach (var module in lastFirst)
        {
            module?.Dispose();
        }
    }

    /// <summary>The folder for a kind of the SDK's files.</summary>
    private static string MakeFolder(VantorRunConfiguration configuration, string kind)
    {
        var folder = System.IO.Path.Combine(Runtime.Current.DataFolder.Path, configuration.VantorFolder, kind);
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Whoever writes there will say so.
        }

        return folder;
    }

    private void CreateModules(VantorRunConfiguration configuration)
    {
        const nint noActivity = 0;
        const nint noVirtualMachine = 0;
        var (url, application) = (configuration.ServerUrl, configuration.ZellAppId);
        ServerUrl = url;

        logger = new Logger(configuration.LoggerLevel);
        assert = new Assert(logger);
        taskQueue = new TaskQueue(logger, assert);
        androidActivityProvider = new AndroidActivityProvider(logger, noActivity);
        androidLifecycle = new AndroidLifecycle(logger, taskQueue);
        time = new Time(logger);
        timer = new Modules.Timer(time, logger, taskQueue);
        httpBase = new HttpBase(logger, taskQueue, noVirtualMachine, configuration.SSLCertificate);
        httpService = new HttpService(logger, httpBase);
        compress = new Compress(logger);
        sessionKeyProvider = new SessionKeyProvider(logger);
        urlRewriter = new UrlRewriter(logger, sessionKeyProvider, url);
        cuidProvider = new CuidProvider(logger);
        fileIo = new FileIo(logger);
        hiddenWebView = new HiddenWebView(logger, taskQueue, androidActivityProvider, noVirtualMachine);
        fileSystem = new FileSystem(logger, assert, androidActivityProvider);
        deviceInfo = new DeviceInfo(logger, fileIo, androidActivityProvider, noVirtualMachine);
        zellHttpHeaders = new ZellHttpHeaders(logger, deviceInfo, application, ProgramVersion, configuration.BuildConfiguration);
        trackingIdProvider = new TrackingIdProvider(logger, deviceInfo);
        persistence = new Persistence(logger, assert, fileIo, fileSystem);
        signInSourceProvider = new SignInSourceProvider(logger);
        path = new Modules.Path(
            logger, assert, System.IO.Path.DirectorySeparatorChar, MakeFolder(configuration, "cache"), MakeFolder(configuration, "synced"),
            MakeFolder(configuration, "nonSynced"), AppContext.BaseDirectory);
        platformProvider = new PlatformProvider(logger);
        urlLauncher = new UrlLauncher(logger, androidActivityProvider, noVirtualMachine);
        libzip = new Libzip(logger, fileSystem, fileIo, path);
        downloadBase = new DownloadBase(fileIo, fileSystem, httpService, logger);
        download = new Download(
            logger, assert, time, persistence, taskQueue, downloadBase, path, fileSystem, DownloadExpiredCacheBehaviour.VANTOR_DOWNLOAD_CLEAR_EXPIRED_CACHE);
        popupWebview = new PopupWebview(logger, assert, androidActivityProvider);
        androidInfo = new AndroidInfo(logger, taskQueue, androidActivityProvider, noVirtualMachine);
        jsonRpc = new JsonRpc(
            logger, assert, taskQueue, timer, httpService, compress, zellHttpHeaders, urlRewriter, JsonRpcConstants.JsonRpcDefaultConfig);
        tracking = new Tracking(
            assert, cuidProvider, logger, signInSourceProvider, trackingIdProvider, time, timer, httpService, zellHttpHeaders, jsonRpc, urlRewriter,
            path, fileIo, fileSystem, application, url);
        notification = new Notification(
            logger, assert, time, tracking, jsonRpc, signInSourceProvider, cuidProvider, trackingIdProvider, deviceInfo, platformProvider,
            androidActivityProvider, androidLifecycle, url);
        cloudstorage = new Cloudstorage(logger, androidActivityProvider);
        var usedCloudstorage = configuration.UseCloudstorageModule ? cloudstorage : null;
        identity = new Identity(
            logger, assert, cuidProvider, sessionKeyProvider, trackingIdProvider, persistence, jsonRpc, time, timer, deviceInfo, signInSourceProvider,
            fileSystem, path, platformProvider, tracking, url, usedCloudstorage, application, ProgramVersion);
        lifecycleTracking = new LifecycleTracking(
            logger, assert, trackingIdProvider, signInSourceProvider, cuidProvider, deviceInfo, time, timer, hiddenWebView, persistence, path, fileIo,
            fileSystem, tracking, jsonRpc, androidInfo, configuration.InstallAttributionServerUrl, url, application);
        monitor = new Modules.Monitor(
            logger, assert, timer, cuidProvider, trackingIdProvider, deviceInfo, httpService, taskQueue, application, configuration.MonitorBuildVariation);
        namedEvents = new NamedEvents(logger, assert, taskQueue);
        abTest = new AbTest(
            logger, assert, cuidProvider, time, timer, path, fileIo, fileSystem, tracking, jsonRpc, url,
            (experiment, before, now) => OnAbTestDataChanged?.Invoke(experiment, before, now));
        service = new Service(
            logger, assert, fileSystem, path, fileIo, timer, cuidProvider, tracking, trackingIdProvider, deviceInfo, signInSourceProvider,
            sessionKeyProvider, androidActivityProvider, libzip, download, httpService, jsonRpc, urlLauncher, popupWebview, monitor, taskQueue,
            namedEvents, abTest, application, ProgramVersion, configuration.ServiceBuildVariation);
        if (configuration.InitializeAdsModule)
        {
            CreateAds();
        }

        termsOfService = new TermsOfService(
            logger, assert, cuidProvider, sessionKeyProvider, trackingIdProvider, persistence, jsonRpc, fileSystem, path, service, url, usedCloudstorage);
        directMessage = new DirectMessage(logger, assert, sessionKeyProvider, httpService, timer, configuration.EventSourceUrl);
        crashReporter = new CrashReporter.API.CrashReporter(
            logger, assert, deviceInfo, jsonRpc, signInSourceProvider, cuidProvider, trackingIdProvider, path, fileIo, fileSystem, abTest, url);
        rightToBeForgotten = new RightToBeForgotten(logger, identity, popupWebview, path, fileSystem, cuidProvider, persistence, assert);
        if (configuration.InitializeLiveopsModule)
        {
            liveops = new Liveops(
                logger, assert, timer, cuidProvider, persistence, fileSystem, path, tracking, jsonRpc, trackingIdProvider, signInSourceProvider,
                sessionKeyProvider, deviceInfo, ProgramVersion, url);
        }

        if (configuration.InitializeHealthMonitor)
        {
            healthMonitor = new HealthMonitor(
                logger, assert, time, httpService, timer, deviceInfo, cuidProvider, trackingIdProvider, jsonRpc, tracking, downloadBase,
                configuration.NetworkMonitorTimeoutInterval, url, configuration.DownloadContentTimeoutInterval);
        }
    }

    /// <summary>Its absence is known, and no reason to do without the modules behind it.</summary>
    private void CreateAds()
    {
        try
        {
            ads = new Ads();
        }
        catch (NotSupportedException exception)
        {
            Log.Error(exception, exception.Message);
        }
    }

    private void CreateVantorLifecycle()
    {
        lifecycleSceneObject = new SceneObject("[VANTOR] Lifecycle");
        lifecycleSceneObject.Add<VantorLifecycle>().Init(taskQueue, lifecycleTracking);
    }
}
