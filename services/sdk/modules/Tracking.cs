namespace Zell.Vantor.Modules;

internal readonly record struct TrackingApi(nint track_event);

public sealed class Tracking : VantorModule, ITracking
{
    private readonly NativeModule<TrackingApi> nativeInstance;

    public Tracking(
        Assert? assert,
        CuidProvider? cuidProvider,
        Logger? logger,
        SignInSourceProvider? signInSourceProvider,
        TrackingIdProvider? trackingIdProvider,
        Time? time,
        Timer? timer,
        HttpService? httpService,
        ZellHttpHeaders? headers,
        JsonRpc? jsonRpc,
        UrlRewriter? urlRewriter,
        Path? path,
        FileIo? fileIo,
        FileSystem? fileSystem,
        int applicationId,
        string serverUrl)
        : base("Tracking")
    {
        using var url = new NativeText(serverUrl);
        nativeInstance = Create<NativeModule<TrackingApi>>(
            assert, cuidProvider, logger, signInSourceProvider, trackingIdProvider, time, timer, httpService, headers, jsonRpc, urlRewriter, path,
            fileIo, fileSystem, applicationId, url);
    }

    public unsafe void TrackEvent(string data)
    {
        using var text = new NativeText(data);
        ((delegate* unmanaged[Cdecl]<nint, nint, void>)nativeInstance.api.track_event)(nativeInstance.state.impl, text.Address);
    }
}
