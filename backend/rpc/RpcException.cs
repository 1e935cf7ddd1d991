namespace Zell.Clankers.Backend.Rpc;

/// <summary>A call is refused, for a reason that its caller may read.</summary>
internal sealed class RpcException(int code, string message) : Exception(message)
{
    public const int ParseError = -32700;
    public const int InvalidRequest = -32600;
    public const int UnknownMethod = -32601;
    public const int InvalidParameters = -32602;
    public const int InternalError = -32603;

    /// <summary>Whoever asked isn't logged in; answered with 401, on which clients log in again.</summary>
    public const int NotLoggedIn = -32001;

    public int Code { get; } = code;

    public static RpcException Invalid(string what) => new(InvalidParameters, what);
}
