namespace Zell.Vantor;

/// <summary>Knows who plays.</summary>
public interface IIdentity : IVantorModule
{
    /// <summary>
    /// Logs the player of this machine in. One of the callbacks tells in a later frame how it went; a failure may be followed by
    /// further attempts.
    /// </summary>
    /// <param name="handler">Of the callbacks: the caller's, who disposes of it.</param>
    Result AutomaticLogin(
        VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler);
}

public delegate void VantorIdentityLoginSuccessCallback(VantorIdentityLoginSucceeded login);

public delegate void VantorIdentityLoginFailedCallback(VantorIdentityError error);

/// <summary>A player who is logged in.</summary>
/// <param name="core_user_id">The player's number.</param>
/// <param name="sign_in_source">1 if a backend knows the player, 0 if only this machine does.</param>
/// <param name="session_key">Opens the player's account. A secret: it stands in no log.</param>
public sealed record VantorIdentityLoginSucceeded(long core_user_id, int sign_in_source, string? session_key)
{
    public override string ToString() => $"{core_user_id} from {sign_in_source}";
}

public enum VantorIdentityTokenType
{
    VANTOR_IDENTITY_TOKEN_AUTHENTICATION = 0,
    VANTOR_IDENTITY_TOKEN_SIGN_UP = 1,
    VANTOR_IDENTITY_TOKEN_UNKNOWN_TYPE = 2,
}

/// <summary>What a player can be logged in with.</summary>
/// <param name="value">A secret: it stands in no log.</param>
public readonly record struct VantorIdentityToken(VantorIdentityTokenType type, string? value, long core_user_id, int sign_in_source)
{
    public override string ToString() => $"{type} of {core_user_id}";
}

/// <summary>The player asked to be forgotten, so nobody can log in as him any more.</summary>
public delegate void VantorUserForgottenCallback();

public enum VantorIdentityError
{
    VANTOR_IDENTITY_ERROR_BUSY = 0,
    VANTOR_IDENTITY_ERROR_DISCONNECTED = 1,
    VANTOR_IDENTITY_ERROR_USER_FORGOTTEN = 2,
    VANTOR_IDENTITY_ERROR_SESSION_EXPIRED = 3,
    VANTOR_IDENTITY_ERROR_CONNECTIVITY_ERROR = 4,
    VANTOR_IDENTITY_ERROR_CANCELLED = 5,
    VANTOR_IDENTITY_ERROR_INTERNAL_ERROR = 6,
    VANTOR_IDENTITY_ERROR_EXTERNAL_ERROR = 7,
    VANTOR_IDENTITY_ERROR_ALREADY_USED = 8,
    VANTOR_IDENTITY_ERROR_UNLINKED_ACCOUNT = 9,
    VANTOR_IDENTITY_ERROR_ALREADY_LINKED = 10,
    VANTOR_IDENTITY_ERROR_CREDENTIALS_ALREADY_USED = 11,
    VANTOR_IDENTITY_ERROR_INVALID_PARAMETERS = 12,
    VANTOR_IDENTITY_ERROR_INVALID_CREDENTIALS = 13,
    VANTOR_IDENTITY_ERROR_UNKNOWN = 14,
}
