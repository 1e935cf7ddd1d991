using Zell.Vantor;

namespace Zell.Clankers.Services;

public sealed class ClankersInventoryApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl)
{
    public void GetInventory(Action<ClankersInventoryDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersInventoryApi.getInventory", onResponse, onError);
}
