using Zell.Clankers.Services;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Buys one thing at a time, and is done once the inventory holds it. Where the answer is no or gets lost, the inventory tells whether it was sold.</summary>
internal sealed class Purchase(ProductsManager productsManager, InventoryManager inventoryManager, WaitingForServerView waitingForServerView)
{
    private Order? order;
    private bool isConfirmed;

    public bool IsRunning => order is not null;

    /// <summary>Does nothing while another purchase runs.</summary>
    public void Begin(ClankersProductDataDto? product, Order newOrder)
    {
        if (IsRunning)
        {
            return;
        }

        (order, isConfirmed) = (newOrder, false);
        productsManager.OnPurchaseSucceed += PurchaseSucceed;
        productsManager.OnPurchaseFailed += AskInventory;   // who plays twice at once may have bought it there
        productsManager.OnPurchaseUnanswered += AskInventory;
        waitingForServerView.SetMessage(newOrder.Message);
        waitingForServerView.SetVisible(true);
        productsManager.Purchase(product);
    }

    /// <summary>Hears of nothing any more.</summary>
    public void Cancel()
    {
        order = null;
        StopListening();
        inventoryManager.OnInventoryUpdated -= OnInventoryUpdated;
    }

    private void PurchaseSucceed()
    {
        isConfirmed = true;
        AskInventory();
    }

    private void PurchaseFailed()
    {
        var failed = order!;
        Cancel();
        waitingForServerView.SetError(failed.Error);
    }

    private void AskInventory()
    {
        StopListening();
        inventoryManager.OnInventoryUpdated += OnInventoryUpdated;
        inventoryManager.UpdateInventory();
    }

    private void OnInventoryUpdated()
    {
        if (!isConfirmed && !order!.IsInInventory())
        {
            PurchaseFailed();
            return;
        }

        var done = order!;
        Cancel();
        done.OnBought();
    }

    private void StopListening()
    {
        productsManager.OnPurchaseSucceed -= PurchaseSucceed;
        productsManager.OnPurchaseFailed -= AskInventory;
        productsManager.OnPurchaseUnanswered -= AskInventory;
    }

    /// <param name="Message">What the player reads while he waits.</param>
    /// <param name="Error">What he reads if it wasn't sold.</param>
    /// <param name="IsInInventory">Whether the inventory shows that it was.</param>
    /// <param name="OnBought">Goes on from there, and hides the waiting view.</param>
    public sealed record Order(string Message, string Error, Func<bool> IsInInventory, Action OnBought);
}
