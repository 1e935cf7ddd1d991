/*
 * Wraps Android-side modules of the native SDK as objects whose use is to be passed to the
 * constructors of other modules. Each constructor gives the base class a module name, some with
 * the suffix "_android", and then hands its dependencies to Create. What a constructor takes sets
 * the order of construction: AndroidActivityProvider comes before DeviceInfo, UrlLauncher and the
 * web views, and Notification comes after DeviceInfo, PlatformProvider and AndroidLifecycle.
 */
namespace Zell.Vantor.Modules;

// The program calls none of these modules. It makes them because others are made from them.

public sealed class AndroidActivityProvider : VantorModule
{
    /// <summary>
    /// The activity is a bare pointer-sized number, so the compiler can't tell it from the
    /// virtualMachine that AndroidInfo and others take; the caller must keep the two apart.
    /// </summary>
    public AndroidActivityProvider(Logger? logger, nint activity)
        : base("AndroidActivityProvider") => Create(logger, activity);
}

public sealed class AndroidLifecycle : VantorModule
{
    public AndroidLifecycle(Logger? logger, TaskQueue? taskQueue)
        : base("AndroidLifecycle") => Create(logger, taskQueue);
}

public sealed class AndroidInfo : VantorModule
{
    public AndroidInfo(Logger? logger, TaskQueue? taskQueue, AndroidActivityProvider? activityProvider, nint virtualMachine)
        : base("AndroidInfo") => Create(logger, taskQueue, activityProvider, virtualMachine);
}

public sealed class DeviceInfo : VantorModule
{
    public DeviceInfo(Logger? logger, FileIo? fileIo, AndroidActivityProvider? activityProvider, nint virtualMachine)
        : base("DeviceInfo", "_android") => Create(logger, fileIo, activityProvider, virtualMachine);
}

public sealed class PlatformProvider : VantorModule
{
    public PlatformProvider(Logger? logger)
        : base("PlatformProvider") => Create(logger);
}

public sealed class UrlLauncher : VantorModule
{
    public UrlLauncher(Logger? logger, AndroidActivityProvider? activityProvider, nint virtualMachine)
        : base("UrlLauncher", "_android") => Create(logger, activityProvider, virtualMachine);
}

public sealed class HiddenWebView : VantorModule
{
    public HiddenWebView(Logger? logger, TaskQueue? taskQueue, AndroidActivityProvider? activityProvider, nint virtualMachine)
        : base("HiddenWebView", "_android") => Create(logger, taskQueue, activityProvider, virtualMachine);
}

public sealed class PopupWebview : VantorModule
{
    public PopupWebview(Logger? logger, Assert? assert, AndroidActivityProvider? activityProvider)
        : base("PopupWebview", "_android") => Create(logger, assert, activityProvider);
}

public sealed class Notification : VantorModule, INotification
{
    public Notification(
        Logger? logger,
        Assert? assert,
        Time? time,
        Tracking? tracking,
        JsonRpc? jsonRpc,
        SignInSourceProvider? signInSourceProvider,
        CuidProvider? cuidProvider,
        TrackingIdProvider? trackingIdProvider,
        DeviceInfo? deviceInfo,
        PlatformProvider? platformProvider,
        AndroidActivityProvider? activityProvider,
        AndroidLifecycle? androidLifecycle,
        string serverUrl)
        : base("Notification", "_android")
    {
        // Disposed when the constructor ends, which is after Create has returned, so the text
        // stays valid for the whole native call.
        using var url = new NativeText(serverUrl);
        // The arguments go by position, and the url comes last, after the twelve modules, as in
        // the parameter list.
        Create(
            logger, assert, time, tracking, jsonRpc, signInSourceProvider, cuidProvider, trackingIdProvider, deviceInfo, platformProvider,
            activityProvider, androidLifecycle, url);
    }
}
