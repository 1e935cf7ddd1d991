using System.Collections;
using Orvane.Core;
using Zell.Clankers.Accounts;
using Zell.Engine;

namespace Zell.Vantor;

/// <summary>The start-up step that makes the SDK ready.</summary>
public sealed class VantorInitializer : StartupInitializer
{
    public string ServerUrl { get; private set; } = "";

    public IIdentity? Identity { get; private set; }

    public IJsonRpc? JsonRpc { get; private set; }

    /// <summary>Takes the ends of matches that were played on this machine.</summary>
    public LocalAccount? LocalAccount { get; private set; }

    public override IEnumerator? Init()
    {
        var store = new AccountFile(Runtime.Current.DataFolder, "synced/account.json", TimeProvider.System);
        Identity = new OwnIdentity();
        JsonRpc = new OwnJsonRpc(new AccountCalls(store, TimeProvider.System, () => AccountCalls.OpenForAll));
        LocalAccount = new LocalAccount(store, TimeProvider.System);
        yield return null;
    }
}

internal sealed class OwnIdentity : IIdentity
{
    public bool IsNativeInstanceAvailable => true;

    public Result AutomaticLogin(
        VantorIdentityLoginSuccessCallback onSuccess, VantorIdentityLoginFailedCallback onError, out NativeAllocationsHandler? handler)
    {
        handler = null;
        Runtime.Current.Post(() => onSuccess(new VantorIdentityLoginSucceeded(LocalAccount.CoreUserId, 0, null)));
        return Result.VANTOR_RESULT_OK;
    }

    public void Dispose()
    {
    }
}

internal sealed class OwnJsonRpc(AccountCalls calls) : IJsonRpc
{
    public bool IsNativeInstanceAvailable => true;

    public long Invoke(
        string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler)
    {
        handler = null;
        Runtime.Current.Post(() => responseCallback(Answer(method, parameters)));
        return 0;
    }

    public void Dispose()
    {
    }

    private JsonRpcResponse Answer(string method, string parameters)
    {
        try
        {
            return new JsonRpcResponse(0, JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, calls.Answer(LocalAccount.CoreUserId, method, parameters));
        }
        catch (AccountException refusal)
        {
            return new JsonRpcResponse(
                0, JsonRpcResult.VANTOR_JSON_RPC_RESULT_RPC_ERROR, null, new JsonRpcError(refusal.Code, refusal.Message, null));
        }
    }
}
