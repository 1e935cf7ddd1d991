namespace Zell.Clankers.Accounts;

/// <summary>The rules refuse. The message is for developers: it stands in the answer to the call.</summary>
public sealed class AccountException(int code, string message) : Exception(message)
{
    public const int UnknownMethod = -32601;

    public const int InvalidParameters = -32602;

    /// <summary>Understood, but the player can't have it.</summary>
    public const int Refused = -32000;

    /// <summary>The error code of the answer.</summary>
    public int Code { get; } = code;
}
