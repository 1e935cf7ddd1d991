using Zell.Vantor;

namespace Zell.Clankers.Services;

public sealed class ClankersPlayerAccountApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl)
{
    public void GetPlayer(Action<ClankersPlayerDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersPlayerAccountApi.getPlayer", onResponse, onError);

    public void SetName(string name, Action<ClankersPlayerDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersPlayerAccountApi.setName", onResponse, onError, name);
}
