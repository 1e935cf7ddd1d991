using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A player in the results.</summary>
public sealed class ResultsScreenPlayerResultsView : Behaviour
{
    public Label playerNameText = null!;
    public Label killsText = null!;
    public Label coinsText = null!;
    public Image image = null!;

    /// <summary>Lies behind the player in front of the screen.</summary>
    public SceneObject ownMark = null!;

    public VehicleUIAssetsConfiguration vehicleUiAssetsConfiguration = null!;

    public void SetName(string text) => playerNameText.Text = text;

    public void SetKills(int amount) => killsText.Text = Texts.Number(amount);

    public void SetCoins(int amount) => coinsText.Text = Texts.Number(amount);

    public void SetImage(CanvasImage? picture) => image.Picture = picture;

    /// <summary>Writes the row and gives it its share of the height.</summary>
    public void Show(PlayerNotes player, int index, int rows)
    {
        SetName(player.IsSelf ? "You" : player.Name);
        killsText.Text = player.Wrecks is { } wrecks ? Texts.Number(wrecks) : "";
        coinsText.Text = player.Coins is { } coins ? Texts.Number(coins) : "";
        SetImage(vehicleUiAssetsConfiguration.GetVehicleSprite(player.Vehicle));
        ownMark.SetActive(player.IsSelf);
        var place = (RectTransform)Transform;
        (place.AnchorMin, place.AnchorMax) = (new Vector2(0, 1 - ((index + 1f) / rows)), new Vector2(1, 1 - ((float)index / rows)));
        (place.AnchoredPosition, place.SizeDelta) = (Vector2.Zero, Vector2.Zero);
    }
}
