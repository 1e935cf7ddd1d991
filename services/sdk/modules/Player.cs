namespace Zell.Vantor.Modules;

// The program calls none of these modules: what they do for the player they do by themselves.

public sealed class TermsOfService : VantorModule
{
    public TermsOfService(
        Logger? logger,
        Assert? assert,
        CuidProvider? cuidProvider,
        SessionKeyProvider? sessionKeyProvider,
        TrackingIdProvider? trackingIdProvider,
        Persistence? persistence,
        JsonRpc? jsonRpc,
        FileSystem? fileSystem,
        Path? path,
        Service? service,
        string serverUrl,
        Cloudstorage? cloudstorage)
        : base("TermsOfService")
    {
        // Must outlive Create, so it is disposed only at the end of the constructor.
        using var url = new NativeText(serverUrl);
        Create(
            logger, assert, cuidProvider, sessionKeyProvider, trackingIdProvider, persistence, jsonRpc, fileSystem, path, service, url, cloudstorage);
    }
}

public sealed class RightToBeForgotten : VantorModule
{
    /// <summary>
    /// Passes the modules on as they are, without Require, since each of them may be null.
    /// </summary>
    public RightToBeForgotten(
        Logger? logger,
        Identity? identity,
        PopupWebview? popupWebview,
        Path? path,
        FileSystem? fileSystem,
        CuidProvider? cuidProvider,
        Persistence? persistence,
        Assert? assert)
        : base("RightToBeForgotten") => Create(logger, identity, popupWebview, path, fileSystem, cuidProvider, persistence, assert);
}

/// <summary>Not part of this program: whoever switches it on is told so.</summary>
public sealed class Ads : VantorModule, IAds
{
    /// <summary>
    /// The base constructor runs first, then this throws, so no caller ever gets an instance.
    /// </summary>
    public Ads()
        : base("Ads") => throw new NotSupportedException(
            "The Ads Module has been excluded from the build using the preprocessing directive 'EXCLUDE_VANTOR_ADS' and cannot be instantiated.");

    /// <summary>
    /// Empty because the constructor throws before any native module is created, which leaves
    /// nothing to release even if a finalizer reaches the half-made object.
    /// </summary>
    protected override void ReleaseUnmanagedResources()
    {
    }
}

public sealed class Liveops : VantorModule, ILiveops
{
    public Liveops(
        Logger logger,
        Assert assert,
        Timer timer,
        CuidProvider cuidProvider,
        Persistence persistence,
        FileSystem fileSystem,
        Path path,
        Tracking tracking,
        JsonRpc jsonRpc,
        TrackingIdProvider trackingIdProvider,
        SignInSourceProvider signInSourceProvider,
        SessionKeyProvider sessionKeyProvider,
        DeviceInfo deviceInfo,
        string version,
        string serverUrl)
        : base("Liveops")
    {
        // Names the same thirteen modules as Create below, so a new mandatory module belongs in
        // both lists.
        Require(
            logger, assert, timer, cuidProvider, persistence, fileSystem, path, tracking, jsonRpc, trackingIdProvider, signInSourceProvider,
            sessionKeyProvider, deviceInfo);
        // The version goes before the server address in Create; both are texts, so a swap would
        // compile.
        using var versionText = new NativeText(version);
        using var url = new NativeText(serverUrl);
        Create(
            logger, assert, timer, cuidProvider, persistence, fileSystem, path, tracking, jsonRpc, trackingIdProvider, signInSourceProvider,
            sessionKeyProvider, deviceInfo, versionText, url);
    }
}

/// <summary>
/// Passed by value to native code, so its size and layout are part of the function's signature.
/// </summary>
internal readonly record struct HealthMonitorConfig(long interval);

/// <summary>
/// The address is not owned here: it belongs to the text made in HealthMonitor's constructor and is
/// good only while that text lives.
/// </summary>
internal readonly record struct HealthMonitorDownloadedContentConfig(nint gameServerUrl, long interval);

public sealed class HealthMonitor : VantorModule
{
    /// <summary>
    /// The two intervals are both of type long: the first goes into the general configuration, the
    /// second into the one for downloaded content.
    /// </summary>
    public unsafe HealthMonitor(
        Logger? logger,
        Assert? assert,
        Time? time,
        HttpService? httpService,
        Timer? timer,
        DeviceInfo? deviceInfo,
        CuidProvider? cuidProvider,
        TrackingIdProvider? trackingIdProvider,
        JsonRpc? jsonRpc,
        Tracking? tracking,
        DownloadBase? downloadBase,
        long interval,
        string serverUrl,
        long downloadedContentInterval)
        : base("HealthMonitor")
    {
        using var url = new NativeText(serverUrl);
        // Eleven pointers for the modules, then the two structs. The list must agree with the
        // native function in number, order and type, because the compiler checks only the
        // arguments against this type.
        var instantiate = (delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, nint, HealthMonitorConfig, HealthMonitorDownloadedContentConfig, nint>)FindInstantiate();
        // Keeps just the state, without a function table, as this class calls nothing on the
        // module later. A null module still takes its place in the list through Of, so the others
        // don't shift.
        Keep<ModuleState>(instantiate(
            Of(logger), Of(assert), Of(time), Of(httpService), Of(timer), Of(deviceInfo), Of(cuidProvider), Of(trackingIdProvider), Of(jsonRpc),
            Of(tracking), Of(downloadBase), new(interval), new(url.Address, downloadedContentInterval)));
    }
}
