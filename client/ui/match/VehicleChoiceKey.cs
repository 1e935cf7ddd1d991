using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A small picture of a vehicle that a player may come back with.</summary>
public sealed class VehicleChoiceKey : UIButton
{
    public Image picture = null!;

    /// <summary>On the one that comes back.</summary>
    public SceneObject mark = null!;

    public KeyCap cap = null!;

    public void Show(CanvasImage? vehicle, Key key)
    {
        (picture.Picture, cap.key) = (vehicle, key);
        Owner.SetActive(true);
    }
}
