namespace Zell.Vantor.Modules;

// The program calls none of these modules. It makes them because others are made from them.

public sealed class HttpBase : VantorModule
{
    public HttpBase(Logger? logger, TaskQueue? taskQueue, nint virtualMachine, string sslCertificate)
        : base("HttpBase", "_android")
    {
        using var certificate = new NativeText(sslCertificate);
        Create(logger, taskQueue, virtualMachine, certificate);
    }
}

public sealed class HttpService : VantorModule
{
    public HttpService(Logger? logger, HttpBase? httpBase)
        : base("HttpService") => Create(logger, httpBase);
}

public sealed class Compress : VantorModule
{
    public Compress(Logger? logger)
        : base("Compress") => Create(logger);
}

public sealed class UrlRewriter : VantorModule
{
    public UrlRewriter(Logger? logger, SessionKeyProvider? sessionKeyProvider, string endpoint)
        : base("UrlRewriter")
    {
        using var url = new NativeText(endpoint);
        Create(logger, sessionKeyProvider, url);
    }
}

public sealed class ZellHttpHeaders : VantorModule, IZellHttpHeaders
{
    public ZellHttpHeaders(Logger? logger, DeviceInfo? deviceInfo, int applicationId, string build, ClientBuildConfiguration configuration)
        : base("ZellHttpHeaders")
    {
        using var buildText = new NativeText(build);
        Create(logger, deviceInfo, applicationId, buildText, (nint)configuration);
    }
}

public enum DownloadExpiredCacheBehaviour
{
    VANTOR_DOWNLOAD_CLEAR_EXPIRED_CACHE = 0,
    VANTOR_DOWNLOAD_KEEP_EXPIRED_CACHE = 1,
}

public sealed class DownloadBase : VantorModule
{
    public DownloadBase(FileIo? fileIo, FileSystem? fileSystem, HttpService? httpService, Logger? logger)
        : base("DownloadBase") => Create(fileIo, fileSystem, httpService, logger);
}

public sealed class Download : VantorModule
{
    public Download(
        Logger? logger,
        Assert? assert,
        Time? time,
        Persistence? persistence,
        TaskQueue? taskQueue,
        DownloadBase? downloadBase,
        Path? path,
        FileSystem? fileSystem,
        DownloadExpiredCacheBehaviour expiredCacheBehaviour)
        : base("Download") =>
        Create(logger, assert, time, persistence, taskQueue, downloadBase, path, fileSystem, (nint)expiredCacheBehaviour);
}

public sealed class DirectMessage : VantorModule, IDirectMessage
{
    public DirectMessage(
        Logger? logger, Assert? assert, SessionKeyProvider? sessionKeyProvider, HttpService? httpService, Timer? timer, string eventSourceUrl)
        : base("DirectMessage")
    {
        using var url = new NativeText(eventSourceUrl);
        Create(logger, assert, sessionKeyProvider, httpService, timer, url);
    }
}

internal readonly record struct MonitorConfig(int zellAppId, MonitorBuildVariation buildVariation);

public sealed class Monitor : VantorModule
{
    public unsafe Monitor(
        Logger? logger,
        Assert? assert,
        Timer? timer,
        CuidProvider? cuidProvider,
        TrackingIdProvider? trackingIdProvider,
        DeviceInfo? deviceInfo,
        HttpService? httpService,
        TaskQueue? taskQueue,
        int applicationId,
        MonitorBuildVariation buildVariation)
        : base("Monitor")
    {
        var configuration = new MonitorConfig(applicationId, buildVariation);
        Create(logger, assert, timer, cuidProvider, trackingIdProvider, deviceInfo, httpService, taskQueue, (nint)(&configuration));
    }
}
