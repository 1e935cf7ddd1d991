using Zell.Vantor;

namespace Zell.Clankers.Services;

public sealed class ClankersConfigApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl)
{
    public void Get(Action<ClankersConfigDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersConfigApi.get", onResponse, onError);
}
