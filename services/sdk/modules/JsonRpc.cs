/*
 * Sends calls to the backend through the native JSON-RPC module and turns its answers into managed
 * records. Invoke registers the caller's callback in a new handler, passes the handler's address
 * along as user data and returns the number of the call. ResponseCallback later receives that
 * address, copies the native response into a JsonRpcResponse and passes it on through
 * NativeCallbacks.Call.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Zell.Vantor.Modules;

/// <summary>
/// Mirrors a native table by position: invoke must stay the first pointer.
/// </summary>
internal readonly record struct JsonRpcModuleApi(
    nint invoke, nint cancel, nint get_config, nint get_debug_api, nint subscribe_statistics, nint unsubscribe_statistics);

/// <summary>
/// Read straight from native memory, so types and order must match the SDK's; data and error are
/// addresses.
/// </summary>
internal readonly record struct NativeResponse(long id, int result, nint data, nint error);

internal readonly record struct NativeError(int code, nint message, nint data);

public sealed unsafe class JsonRpc : VantorModule, IJsonRpc
{
    private const int VantorJsonRpcApiInvokeResponseCallbackId = 0;

    private readonly NativeModule<JsonRpcModuleApi> nativeInstance;

    public JsonRpc(
        Logger? logger,
        Assert? assert,
        TaskQueue? taskQueue,
        Timer? timer,
        HttpService? httpService,
        Compress? compress,
        ZellHttpHeaders? headers,
        UrlRewriter? urlRewriter,
        JsonRpcConfig configuration)
        : base("JsonRpc")
    {
        // The configuration is a struct passed by value, so the constructor calls the native
        // function through its exact type instead of using Create. Eight modules come first, then
        // the configuration.
        var instantiate = (delegate* unmanaged[Cdecl]<nint, nint, nint, nint, nint, nint, nint, nint, JsonRpcConfig, nint>)FindInstantiate();
        nativeInstance = Keep<NativeModule<JsonRpcModuleApi>>(instantiate(
            Of(logger), Of(assert), Of(taskQueue), Of(timer), Of(httpService), Of(compress), Of(headers), Of(urlRewriter), configuration));
    }

    public long Invoke(
        string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler)
    {
        // The handler has to outlive this method, because the answer comes later; that is why it
        // goes out to the caller.
        handler = NativeAllocationsManager.CreateHandler();
        handler.RegisterCallback(VantorJsonRpcApiInvokeResponseCallbackId, values => responseCallback((JsonRpcResponse)values[0]!));
        // Unlike the handler, the three texts last only until Invoke returns.
        using var urlText = new NativeText(url);
        using var methodText = new NativeText(method);
        using var parametersText = new NativeText(parameters);
        // The last nint of the parameters is the user data, which comes back as the second
        // argument of ResponseCallback; the long is the number of the call.
        var invoke = (delegate* unmanaged[Cdecl]<
            nint, nint, nint, nint, int, delegate* unmanaged[Cdecl]<NativeResponse*, nint, void>, nint, long>)nativeInstance.api.invoke;
        return invoke(
            nativeInstance.state.impl,
            urlText.Address,
            methodText.Address,
            parametersText.Address,
            (int)flags,
            &ResponseCallback,
            NativeAllocationsManager.GetAddress(handler));
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void ResponseCallback(NativeResponse* response, nint userData)
    {
        // An answer without an error structure leaves Error null. Otherwise code, message and data
        // are copied out while the native response is still there.
        var error = response->error.AsStruct<NativeError>() is { } native
            ? new JsonRpcError(native.code, NativeText.Read(native.message), NativeText.Read(native.data))
            : null;
        NativeCallbacks.Call(
            userData,
            VantorJsonRpcApiInvokeResponseCallbackId,
            new JsonRpcResponse(response->id, (JsonRpcResult)response->result, NativeText.Read(response->data), error));
    }
}
