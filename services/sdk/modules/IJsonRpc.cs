namespace Zell.Vantor;

/// <summary>Asks the backend.</summary>
public interface IJsonRpc : IVantorModule
{
    /// <summary>Sends a call. The answer comes in a later frame.</summary>
    /// <param name="parameters">The JSON text of their list.</param>
    /// <param name="handler">Of the callback: the caller's, who disposes of it after the answer.</param>
    /// <returns>The number of the call.</returns>
    long Invoke(
        string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler);
}

public enum JsonRpcFlag
{
    VANTOR_JSON_RPC_FLAG_NONE = 0,
    VANTOR_JSON_RPC_FLAG_HIGH_PRIORITY = 1,
}

/// <summary>How a call went.</summary>
public enum JsonRpcResult
{
    VANTOR_JSON_RPC_RESULT_OK = 1,

    /// <summary>The backend refused.</summary>
    VANTOR_JSON_RPC_RESULT_RPC_ERROR = 2,

    /// <summary>The backend asked to be left alone for a while, so nothing was sent.</summary>
    VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE = 3,
    VANTOR_JSON_RPC_RESULT_ERROR = 4,
}

/// <param name="Id">The number of the call.</param>
/// <param name="Data">The JSON text of the result.</param>
/// <param name="Error">What the backend refused with.</param>
public sealed record JsonRpcResponse(long Id, JsonRpcResult Result, string? Data, JsonRpcError? Error = null);

public sealed record JsonRpcError(int code, string? message, string? data);
