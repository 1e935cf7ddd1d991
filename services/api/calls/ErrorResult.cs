using Zell.Vantor;

namespace Zell.Clankers.Services;

public enum ErrorType
{
    /// <summary>The backend refused.</summary>
    RPC_ERROR = 2,

    /// <summary>The backend asked to be left alone for a while.</summary>
    BACKOFF_ACTIVE = 3,

    /// <summary>The backend can't be reached, or isn't understood.</summary>
    VANTOR_ERROR = 4,
}

/// <summary>Why a call to the backend brought no result.</summary>
/// <param name="JsonRpcErrorCode">The backend's own; else 0.</param>
public sealed record ErrorResult(ErrorType ErrorType, int JsonRpcErrorCode, string Message, string Data)
{
    private const string BackOffHelp = "https://www.rfc-editor.org/rfc/rfc9110#field.retry-after";

    internal static ErrorResult From(JsonRpcResult result, JsonRpcError? error) => result switch
    {
        JsonRpcResult.VANTOR_JSON_RPC_RESULT_RPC_ERROR => new ErrorResult(
            ErrorType.RPC_ERROR, error?.code ?? 0, error?.message ?? "", error?.data ?? ""),
        JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE => new ErrorResult(
            ErrorType.BACKOFF_ACTIVE, 0, $"Back-Off mechanism is active. Details here: {BackOffHelp}", ""),
        _ => new ErrorResult(ErrorType.VANTOR_ERROR, 0, $"VANTOR JsonRpc module result was {result}", ""),
    };
}
