using Orvane.Core;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>What is for sale, and the till.</summary>
public sealed class ProductsManager
{
    private static readonly Log<ProductsManager> Log = new();

    private readonly ClankersProductApiWrapper api;
    private readonly Dictionary<ClankersPlacements, RequestCycle<ClankersProductDataDto>> products;

    public ProductsManager(IJsonRpc jsonRpc, VantorRunConfiguration configuration, IdentityManager identityManager)
    {
        api = new ClankersProductApiWrapper(jsonRpc, configuration);
        products = Enum.GetValues<ClankersPlacements>().ToDictionary(placement => placement, CreateCycle);
        foreach (var cycle in products.Values)
        {
            cycle.RequestAfter(identityManager);
        }
    }

    /// <summary>Raised for each placement.</summary>
    public event Action? OnProductsUpdated;

    public event Action? OnProductsRequestFailed;

    public event Action? OnPurchaseSucceed;

    /// <summary>Nothing was sold.</summary>
    public event Action? OnPurchaseFailed;

    /// <summary>No answer came back: only the inventory knows whether it was sold.</summary>
    public event Action? OnPurchaseUnanswered;

    public static bool IsReady() => true;

    /// <summary>Asks at once, as something has changed.</summary>
    public void UpdateProducts()
    {
        foreach (var cycle in products.Values)
        {
            cycle.Request();
        }
    }

    /// <summary>What is offered there; nothing until the backend has told.</summary>
    public ClankersProductDataDto? GetProducts(ClankersPlacements placement)
    {
        if (products.TryGetValue(placement, out var cycle))
        {
            return cycle.Reply;
        }

        Log.Error($"Placement not implemented: {(int)placement}");
        return null;
    }

    /// <summary>Buys the one product that the data holds.</summary>
    public void Purchase(ClankersProductDataDto? productData) => api.PurchaseProducts(
        productData,
        _ =>
        {
            Log.Info("Purchase succeed");
            UpdateProducts();
            OnPurchaseSucceed?.Invoke();
        },
        error =>
        {
            Log.Warning($"Purchase failed. Error: {error.Message}");
            UpdateProducts();
            (error.ErrorType is ErrorType.VANTOR_ERROR ? OnPurchaseUnanswered : OnPurchaseFailed)?.Invoke();
        });

    private RequestCycle<ClankersProductDataDto> CreateCycle(ClankersPlacements placement)
    {
        var cycle = new RequestCycle<ClankersProductDataDto>(
            Log,
            "Error requesting products. Error: ",
            updateWaitSeconds: 300,
            retryWaitSeconds: 30,
            (onResponse, onError) => api.GetProducts(placement, onResponse, onError));
        cycle.Updated += () => OnProductsUpdated?.Invoke();
        cycle.Failed += () => OnProductsRequestFailed?.Invoke();
        return cycle;
    }
}
