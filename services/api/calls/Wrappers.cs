using Orvane.Core;
using Zell.Vantor;

namespace Zell.Clankers.Services;

// What the holders call: the methods of the backend at the address of this run.

public sealed class ApplicationSettingsApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration)
{
    private readonly IApplicationSettingsApi api = new ApplicationSettingsApi(jsonRpc, configuration.ServerUrl);

    public void GetSettings(Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError) => api.GetSettings(onResponse, onError);

    public void GetSettingsWithPrefix(string prefix, Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError) =>
        api.GetSettingsWithPrefix(prefix, onResponse, onError);
}

public sealed class ClankersPlayerAccountApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration)
{
    private readonly ClankersPlayerAccountApi api = new(jsonRpc, configuration.ServerUrl);

    public void GetPlayer(Action<ClankersPlayerDto> onResponse, Action<ErrorResult> onError) => api.GetPlayer(onResponse, onError);

    public void SetPlayerName(string name, Action<ClankersPlayerDto> onResponse, Action<ErrorResult> onError) =>
        api.SetName(name, onResponse, onError);
}

public sealed class ClankersInventoryApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration)
{
    private readonly ClankersInventoryApi api = new(jsonRpc, configuration.ServerUrl);

    public void GetInventory(Action<ClankersInventoryDto> onResponse, Action<ErrorResult> onError) => api.GetInventory(onResponse, onError);
}

public sealed class ClankersConfigApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration)
{
    private readonly ClankersConfigApi api = new(jsonRpc, configuration.ServerUrl);

    public void GetConfig(Action<ClankersConfigDto> onResponse, Action<ErrorResult> onError) => api.Get(onResponse, onError);
}

public sealed class ClankersProductApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration)
{
    private readonly ClankersProductApi api = new(jsonRpc, configuration.ServerUrl);

    public void GetProducts(ClankersPlacements placement, Action<ClankersProductDataDto> onResponse, Action<ErrorResult> onError) =>
        api.GetProducts(placement, onResponse, onError);

    public void PurchaseProducts(ClankersProductDataDto? productData, Action<VoidResult> onResponse, Action<ErrorResult> onError) =>
        api.Purchase(productData, onResponse, onError);
}
