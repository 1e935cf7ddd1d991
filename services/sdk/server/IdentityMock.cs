namespace Zell.Vantor;

/// <summary>Stands where no player is, on a match server: whoever waits for a login gets one at once.</summary>
public sealed class IdentityMock : IIdentity
{
    private const long CoreUserId = 123456;

    public bool IsNativeInstanceAvailable => false;

    public nint NativeInstancePtr => 0;

    public Result AutomaticLogin(
        VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
    {
        handler = null;
        onSuccess(new VantorIdentityLoginSucceeded(CoreUserId, 0, null));
        return Result.VANTOR_RESULT_OK;
    }

    public void ConnectedToNetwork(long coreUserId, int signInSource, string? sessionKey)
    {
    }

    /// <summary>Is never answered.</summary>
    public void LoginPlugin(
        VantorIdentityToken token,
        VantorIdentityLoginSuccessCallback onSuccess,
        VantorIdentityLoginFailedCallback onError,
        out NativeAllocationsHandler? handler) => handler = null;

    public void RetrieveToken(VantorIdentityTokenType tokenType, out VantorIdentityToken token) => token = default;

    public void StoreToken(VantorIdentityToken token)
    {
    }

    public Result ClearTokens() => Result.VANTOR_RESULT_OK;

    public void SubscribeToUserForgottenError(VantorUserForgottenCallback callback, out NativeAllocationsHandler? handler) =>
        throw new NotImplementedException();

    public void UnsubscribeToUserForgottenError(NativeAllocationsHandler? handler) => throw new NotImplementedException();

    public void Dispose()
    {
    }
}
