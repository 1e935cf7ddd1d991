/*
 * Tells the native SDK when the program starts and when it comes to the front. The constructor
 * hands over the modules that the tracking relies on, along with two server addresses and the
 * application's number, and keeps the returned function table. OnAppStart and OnAppGotFocus then
 * call straight through that table.
 */
using System.Runtime.CompilerServices;

namespace Zell.Vantor.Modules;

/// <summary>
/// The order of the fields picks the function: on_app_start first, on_app_got_focus second.
/// </summary>
internal readonly record struct LifecycleTrackingApi(nint on_app_start, nint on_app_got_focus);

public sealed class LifecycleTracking : VantorModule, ILifecycleTracking
{
    private readonly NativeModule<LifecycleTrackingApi> nativeInstance;

    public LifecycleTracking(
        Logger? logger,
        Assert? assert,
        TrackingIdProvider? trackingIdProvider,
        SignInSourceProvider? signInSourceProvider,
        CuidProvider? cuidProvider,
        DeviceInfo? deviceInfo,
        Time? time,
        Timer? timer,
        HiddenWebView? hiddenWebView,
        Persistence? persistence,
        Path? path,
        FileIo? fileIo,
        FileSystem? fileSystem,
        Tracking? tracking,
        JsonRpc? jsonRpc,
        AndroidInfo? androidInfo,
        string installAttributionServerUrl,
        string serverUrl,
        int applicationId)
        : base("LifecycleTracking", "_android")
    {
        // Both addresses are texts, so only their position in Create tells them apart: attribution
        // first, then the general one.
        using var attributionUrl = new NativeText(installAttributionServerUrl);
        using var url = new NativeText(serverUrl);
        nativeInstance = Create<NativeModule<LifecycleTrackingApi>>(
            logger, assert, trackingIdProvider, signInSourceProvider, cuidProvider, deviceInfo, time, timer, hiddenWebView, persistence, path, fileIo,
            fileSystem, tracking, jsonRpc, androidInfo, attributionUrl, url, applicationId);
    }

    /// <summary>
    /// The reference must point to the first element of a contiguous run, and the count must not
    /// exceed its length. For three modules, pass element 0 and 3; the SDK then gets one address
    /// and finds the others behind it.
    /// </summary>
    public unsafe void OnAppStart(
        string buildString, string referrer, string channelId, ref AppClientModuleVersion appClientModuleVersions, uint appClientModuleCount)
    {
        using var build = new NativeText(buildString);
        using var from = new NativeText(referrer);
        using var channel = new NativeText(channelId);
        // Pins the array so that the garbage collector can't move it while native code reads it;
        // the pin ends with the block.
        fixed (AppClientModuleVersion* versions = &appClientModuleVersions)
        {
            ((delegate* unmanaged[Cdecl]<nint, nint, nint, nint, AppClientModuleVersion*, uint, void>)nativeInstance.api.on_app_start)(
                nativeInstance.state.impl, build.Address, from.Address, channel.Address, versions, appClientModuleCount);
        }
    }

    public unsafe void OnAppGotFocus() =>
        ((delegate* unmanaged[Cdecl]<nint, void>)nativeInstance.api.on_app_got_focus)(nativeInstance.state.impl);
}
