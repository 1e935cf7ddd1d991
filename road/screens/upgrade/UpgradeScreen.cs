using Zell.Clankers.Collections;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

internal static class UpgradeScreen
{
    private static readonly VehicleUpgradePartType[] Parts = Enum.GetValues<VehicleUpgradePartType>();

    /// <summary>Writes all that the screen says of a vehicle.</summary>
    public static void Show(VehicleUpgradeView view, Vehicle vehicle, UpgradeOffer offer, int coins)
    {
        view.SetGadgetType(vehicle.gadgetType);
        view.SetAttackRange(vehicle.attackRange);
        view.SetVisibleUpgradeButton(offer.HasParts);
        view.SetUpgradeButtonEnable(coins >= offer.Price);
        view.SetUpgradeText(offer.IsReady(coins), offer.IsAtMaximum, offer.Level + 1, offer.HasParts);
        view.SetUpgradePrice(offer.Price, coins);
        if (offer.IsAtMaximum)
        {
            view.HideProgressBar();
        }
        else
        {
            view.SetProgressBar(offer.Parts, offer.PartsNeeded);
        }

        var shownLevel = offer.IsAtMaximum ? offer.Level : offer.Level + 1;
        view.SetUpgradeLevel(shownLevel, isLast: shownLevel == offer.MaximumLevel);
        ShowLevel(view, vehicle.vehicleUpgradesDefinition, offer);
    }

    private static void ShowLevel(VehicleUpgradeView view, VehicleUpgradesDefinition definition, UpgradeOffer offer)
    {
        view.SetUpgradeName(definition.GetUpgradeName(offer.Level));
        view.SetUpgradePath(offer.Level, offer.MaximumLevel);
        foreach (var part in Parts)
        {
            var increase = offer.IsAtMaximum ? 0 : definition.GetIncrementInLevel(part, offer.Level);
            view.SetUpgradeInfo(part, definition.GetUpgradeValueInLevel(part, offer.Level), increase);
        }
    }
}
