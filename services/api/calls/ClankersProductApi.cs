using Orvane.Core;
using Zell.Vantor;

namespace Zell.Clankers.Services;

public sealed class ClankersProductApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl)
{
    public void GetProducts(ClankersPlacements placement, Action<ClankersProductDataDto> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersProductApi.getProducts", onResponse, onError, (int)placement);

    public void Purchase(ClankersProductDataDto? dto, Action<VoidResult> onResponse, Action<ErrorResult> onError) =>
        Invoke("ClankersProductApi.purchase", onResponse, onError, dto);
}
