using Zell.Clankers.Collections;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Something that was in a toy box: parts of a vehicle, or coins where there is none.</summary>
public sealed record ToyBoxItem(VehicleId Vehicle, VehicleRarity Rarity, int Amount);

/// <summary>Flies out of an opened toy box.</summary>
public sealed class ToyBoxSticker : Behaviour
{
    public Graphic ground = null!;
    public Image picture = null!;
    public Coin coin = null!;
    public Label amountText = null!;
    public VehicleUIAssetsConfiguration vehicleUiAssetsConfiguration = null!;

    public void Show(ToyBoxItem? item)
    {
        Owner.SetActive(item is not null);
        if (item is null)
        {
            return;
        }

        var isCoins = item.Vehicle == VehicleId.None;
        picture.Owner.SetActive(!isCoins);
        coin.Owner.SetActive(isCoins);
        picture.Picture = isCoins ? null : vehicleUiAssetsConfiguration.GetVehicleSprite(item.Vehicle);
        ground.Color = RarityChip.GroundOf(item.Rarity);
        amountText.Text = $"+{Texts.Number(item.Amount)}";
    }
}
