using Zell.Clankers.Road;
using Zell.Clankers.Services;
using Zell.Clankers.Tests.Services;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Road;

/// <summary>Purchases of which the inventory knows more than the answer.</summary>
public sealed class PurchaseTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly PlayerServices player;
    private readonly WaitingForServerView waiting;
    private readonly Purchase purchase;
    private bool losesAnswers = true;

    public PurchaseTests()
    {
        player = new PlayerServices(runtime, line: rpc => new LossyLine(rpc, () => losesAnswers));
        waiting = runtime.Content.Instantiate("objects/screens/waiting").Now().GetInChildren<WaitingForServerView>(includeInactive: true)!;
        purchase = new Purchase(player.Products, player.Inventory, waiting);
    }

    public void Dispose()
    {
        player.Dispose();
        runtime.Dispose();
    }

    [Fact]
    public void WhatWasPaidIsShownAlsoIfNobodySaidSo()
    {
        Assert.True(OpenBox());
        Assert.Equal((0, 150), (player.Inventory.GetToyBoxes(), player.Inventory.GetCoins()));
        Assert.Equal("Opening", waiting.message.Text);

        // There was one box only.
        Assert.False(OpenBox());
        Assert.Equal("Not sold", waiting.message.Text);
    }

    /// <summary>Or it could never be had in this one.</summary>
    [Fact]
    public void WhatWasBoughtInAnotherWindowIsShownInThisOneToo()
    {
        losesAnswers = false;
        var isSold = false;
        player.Products.OnPurchaseSucceed += () => isSold = true;
        player.Products.Purchase(player.Products.GetProducts(ClankersPlacements.OPEN_TOYBOX));
        player.RunUntil(() => isSold);
        Assert.Equal(1, player.Inventory.GetToyBoxes());
        Assert.True(OpenBox());
    }

    private bool OpenBox()
    {
        var (boxes, isBought) = (player.Inventory.GetToyBoxes(), false);
        purchase.Begin(
            player.Products.GetProducts(ClankersPlacements.OPEN_TOYBOX),
            new Purchase.Order("Opening", "Not sold", () => player.Inventory.GetToyBoxes() < boxes, () => isBought = true));
        player.RunUntil(() => !purchase.IsRunning);
        return isBought;
    }

    /// <summary>Brings every order to the till, and perhaps no answer back.</summary>
    private sealed class LossyLine(IJsonRpc rpc, Func<bool> losesAnswers) : IJsonRpc
    {
        public bool IsNativeInstanceAvailable => rpc.IsNativeInstanceAvailable;

        public long Invoke(
            string url, string method, string parameters, JsonRpcFlag flags, Action<JsonRpcResponse> responseCallback, out NativeAllocationsHandler? handler) =>
            rpc.Invoke(url, method, parameters, flags, response => responseCallback(losesAnswers() && IsOrder(method) ? Lose(response) : response), out handler);

        public void Dispose() => rpc.Dispose();

        private static bool IsOrder(string method) => method.EndsWith(".purchase", StringComparison.Ordinal);

        private static JsonRpcResponse Lose(JsonRpcResponse response) => new(response.Id, JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR, null);
    }
}
