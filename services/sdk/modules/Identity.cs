/*
 * Logs the player in through the native identity module and brings the answer back to managed
 * code. AutomaticLogin registers both callbacks in one handler and passes the handler's address to
 * the SDK as user data. The SDK later calls one of two static functions with that address, and
 * NativeCallbacks.Call uses it, together with an id, to reach the right delegate. The caller owns
 * the handler and must keep it until no more answers can come.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Modules;

/// <summary>
/// The fields lie in memory in the order written, and automatic_login is the third pointer. Moving
/// a field would make its name stand for another function.
/// </summary>
internal readonly record struct IdentityApi(
    nint subscribe_to_user_forgotten_error, nint unsubscribe_to_user_forgotten_error, nint automatic_login, nint clear_tokens);

/// <summary>A login as the SDK tells it.</summary>
internal readonly record struct NativeLogin(long core_user_id, int sign_in_source, nint session_key);

public sealed class Identity : VantorModule, IIdentity
{
    /// <summary>
    /// The ids tell the two callbacks in one handler apart, so registration and native callback
    /// must use the same one.
    /// </summary>
    private const int OnSuccessId = 0;
    private const int OnErrorId = 1;

    private readonly NativeModule<IdentityApi> nativeInstance;

    public Identity(
        Logger logger,
        Assert assert,
        CuidProvider cuidProvider,
        SessionKeyProvider sessionKeyProvider,
        TrackingIdProvider trackingIdProvider,
        Persistence persistence,
        JsonRpc jsonRpc,
        Time time,
        Timer timer,
        DeviceInfo deviceInfo,
        SignInSourceProvider signInSourceProvider,
        FileSystem fileSystem,
        Path path,
        PlatformProvider platformProvider,
        Tracking tracking,
        string serverUrl,
        Cloudstorage? cloudstorage,
        int applicationId,
        string version)
        : base("Identity")
    {
        // Cloudstorage is left out of this list because it may be null; the other modules are
        // required.
        Require(
            logger, assert, cuidProvider, sessionKeyProvider, trackingIdProvider, persistence, jsonRpc, time, timer, deviceInfo,
            signInSourceProvider, fileSystem, path, platformProvider, tracking);
        using var url = new NativeText(serverUrl);
        using var versionText = new NativeText(version);
        nativeInstance = Create<NativeModule<IdentityApi>>(
            logger, assert, cuidProvider, sessionKeyProvider, trackingIdProvider, persistence, jsonRpc, time, timer, deviceInfo,
            signInSourceProvider, fileSystem, path, platformProvider, tracking, url, cloudstorage, applicationId, versionText);
    }

    public unsafe Result AutomaticLogin(
        VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
    {
        handler = NativeAllocationsManager.CreateHandler();
        // The cast relies on OnSuccessCallback passing exactly one value of this type under the
        // same id.
        handler.RegisterCallback(OnSuccessId, values => onSuccess((VantorIdentityLoginSucceeded)values[0]!));
        handler.RegisterCallback(OnErrorId, values => onError((VantorIdentityError)values[0]!));
        // The type must match the native function exactly, since nothing checks a call through a
        // bare pointer.
        var login = (delegate* unmanaged[Cdecl]<
            nint, delegate* unmanaged[Cdecl]<NativeLogin*, nint, void>, delegate* unmanaged[Cdecl]<int, nint, void>, nint, int>)nativeInstance.api.automatic_login;
        return (Result)login(nativeInstance.state.impl, &OnSuccessCallback, &OnErrorCallback, NativeAllocationsManager.GetAddress(handler));
    }

    /// <summary>
    /// Native code can call only a static function here, so userData has to carry which login is
    /// meant. The session key becomes a managed string before the function returns, so the delegate
    /// holds no native pointer.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void OnSuccessCallback(NativeLogin* login, nint userData) => NativeCallbacks.Call(
        userData,
        OnSuccessId,
        new VantorIdentityLoginSucceeded(login->core_user_id, login->sign_in_source, NativeText.Read(login->session_key)));

    /// <summary>
    /// The number is cast as it comes: 2 arrives as VANTOR_IDENTITY_ERROR_USER_FORGOTTEN, and one
    /// without a name stays a bare number.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnErrorCallback(int error, nint userData) => NativeCallbacks.Call(userData, OnErrorId, (VantorIdentityError)error);
}
