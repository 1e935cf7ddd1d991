/*
 * Makes the SDK's CrashReporter module and calls its functions through the addresses that the
 * module's record brings. The program fills a report piece by piece with the Init and Add methods
 * and sends it with SendCrashData. Texts are passed as UTF-8 copies that live only for the call.
 * The answer to a sending comes back through a handler, found again by its address.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Zell.Vantor.Modules;

namespace Zell.Vantor.CrashReporter.API;

/// <summary>
/// Create reads this straight from the SDK's memory, so the order and size of the fields must match
/// the SDK's record; swapping two would call the wrong function.
/// </summary>
internal readonly record struct CrashReporterApi(
    nint vantor_crash_analytics_init_crash_data,
    nint vantor_crash_analytics_add_crash_data_version,
    nint vantor_crash_analytics_add_crash_data_info,
    nint vantor_crash_analytics_add_crash_data_log_message,
    nint vantor_crash_analytics_add_crash_data_load_address,
    nint vantor_crash_analytics_add_crash_data_update_ab_test,
    nint vantor_crash_analytics_send_crash_data,
    nint vantor_crash_analytics_did_last_session_crash);

public sealed unsafe class CrashReporter : VantorModule, ICrashReporter
{
    private const int ResponseId = 0;

    /// <summary>
    /// A copy of the module's state and function addresses. Dispose frees the module but leaves
    /// this copy as it is, so nothing may be called afterwards.
    /// </summary>
    private readonly NativeModule<CrashReporterApi> nativeInstance;

    public CrashReporter(
        Logger logger,
        Assert assert,
        DeviceInfo deviceInfo,
        JsonRpc jsonRpc,
        SignInSourceProvider signInSourceProvider,
        CuidProvider cuidProvider,
        TrackingIdProvider trackingIdProvider,
        Modules.Path path,
        FileIo fileIo,
        FileSystem fileSystem,
        AbTest abTest,
        string serverUrl)
        : base("CrashReporter")
    {
        Require(
            logger, assert, deviceInfo, jsonRpc, signInSourceProvider, cuidProvider, trackingIdProvider, path, fileIo, fileSystem, abTest);
        using var url = new NativeText(serverUrl);
        nativeInstance = Create<NativeModule<CrashReporterApi>>(
            logger, assert, deviceInfo, jsonRpc, signInSourceProvider, cuidProvider, trackingIdProvider, path, fileIo, fileSystem, abTest, url);
    }

    public void InitCrashData(long timeStamp) =>
        ((delegate* unmanaged[Cdecl]<nint, long, void>)nativeInstance.api.vantor_crash_analytics_init_crash_data)(nativeInstance.state.impl, timeStamp);

    public void AddCrashDataVersion(string component, string version)
    {
        using var name = new NativeText(component);
        using var text = new NativeText(version);
        ((delegate* unmanaged[Cdecl]<nint, nint, nint, void>)nativeInstance.api.vantor_crash_analytics_add_crash_data_version)(
            nativeInstance.state.impl, name.Address, text.Address);
    }

    public void AddCrashDataInfo(CrashInfoIdentifier identifier, string value)
    {
        using var text = new NativeText(value);
        ((delegate* unmanaged[Cdecl]<nint, int, nint, void>)nativeInstance.api.vantor_crash_analytics_add_crash_data_info)(
            nativeInstance.state.impl, (int)identifier, text.Address);
    }

    public void AddCrashDataLogMessage(string message) => Add(nativeInstance.api.vantor_crash_analytics_add_crash_data_log_message, message);

    public void AddCrashDataLoadAddress(string loadAddress) => Add(nativeInstance.api.vantor_crash_analytics_add_crash_data_load_address, loadAddress);

    /// <summary>
    /// The caller owns the handler: disposing of it early drops the answer with a logged error, and
    /// disposing of this module leaves it registered.
    /// </summary>
    public void SendCrashData(CrashReporterCallback callback, out NativeAllocationsHandler? handler)
    {
        handler = NativeAllocationsManager.CreateHandler();
        // Registered before the native call, so that even an answer given during that call finds
        // it.
        handler.RegisterCallback(ResponseId, values => callback((Result)values[0]!));
        ((delegate* unmanaged[Cdecl]<nint, delegate* unmanaged[Cdecl]<int, nint, void>, nint, void>)nativeInstance.api.vantor_crash_analytics_send_crash_data)(
            nativeInstance.state.impl, &SendCrashDataCallback, NativeAllocationsManager.GetAddress(handler));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void SendCrashDataCallback(int response, nint userData) => NativeCallbacks.Call(userData, ResponseId, (Result)response);

    /// <summary>
    /// Serves the functions that take the state and one text; one of another signature must not
    /// come here, since the cast isn't checked.
    /// </summary>
    private void Add(nint function, string value)
    {
        using var text = new NativeText(value);
        ((delegate* unmanaged[Cdecl]<nint, nint, void>)function)(nativeInstance.state.impl, text.Address);
    }
}
