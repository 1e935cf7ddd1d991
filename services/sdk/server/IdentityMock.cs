namespace Zell.Vantor;

/// <summary>Stands where no player is, on a match server: whoever waits for a login gets one at once.</summary>
public sealed class IdentityMock : IIdentity
{
    private const long CoreUserId = 123456;

    public bool IsNativeInstanceAvailable => false;

    public Result AutomaticLogin(
        VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
    {
        handler = null;
        onSuccess(new VantorIdentityLoginSucceeded(CoreUserId, 0, null));
        return Result.VANTOR_RESULT_OK;
    }

    public void Dispose()
    {
    }
}
