namespace Zell.Clankers.Services;

public enum JsonRpcErrorType
{
    /// <summary>The backend can't be reached.</summary>
    NetworkError = 0,

    /// <summary>The backend, or something before it, refused the request.</summary>
    HttpError = 1,

    /// <summary>The method refused.</summary>
    RpcError = 2,

    UnknownError = 3,
}

/// <summary>A call of a match server brought no result.</summary>
public sealed class JsonRpcException(JsonRpcErrorType errorType, string message) : Exception(message)
{
    public JsonRpcErrorType ErrorType { get; } = errorType;
}
