using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>One of the player's vehicles in the lobby, or the invitation to put one there. Pressed, it leads to the collection.</summary>
public sealed class VehicleLobbyButtonView : ViewBehaviour
{
    private const float PlusSize = 88;

    public UIButton transparentButton = null!;

    /// <summary>Shown without a vehicle.</summary>
    public CanvasRoot canvasNoVehicle = null!;

    public CanvasRoot canvasForVehicle = null!;

    public CanvasShape plusIcon = null!;

    private VehicleMetaView vehicleMetaView = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private InputGate? gate;
    private int index;

    /// <summary>Hears which place was pressed.</summary>
    public Action<int>? ButtonEvent { get; set; }

    [Inject]
    public void DoInject(CurrentAnimationsPlaying currentAnimationsPlaying) => this.currentAnimationsPlaying = currentAnimationsPlaying;

    /// <summary>Says where the vehicle of this place stands.</summary>
    public void SetModel(VehicleMetaView view)
    {
        vehicleMetaView = view;
        transparentButton.Get<FollowsModel>()!.stand = view.Get<StandsOnStage>();
    }

    public void InitWithVehicle(int slot, LoadOperation<SceneObject> handle)
    {
        index = slot;
        vehicleMetaView.Owner.SetActive(true);
        vehicleMetaView.SetVisible(true);
        vehicleMetaView.AddVehicle(handle);
        Show(hasVehicle: true);
    }

    public void InitWithPlusButton(int slot)
    {
        index = slot;
        vehicleMetaView.SetVisible(false);
        Show(hasVehicle: false);
    }

    protected override void OnAwake()
    {
        this.Inject(ContextId.Meta);
        CheckRequiredAttributes();
        gate = new InputGate(
            currentAnimationsPlaying, () => transparentButton.Clicked += OnClicked, () => transparentButton.Clicked -= OnClicked);
    }

    protected override void OnDestroy() => gate?.Remove();

    /// <summary>The button lies over the vehicle, unseen; or it is the key above the empty place.</summary>
    private void Show(bool hasVehicle)
    {
        (canvasForVehicle.Enabled, canvasNoVehicle.Enabled) = (hasVehicle, !hasVehicle);
        transparentButton.Get<FollowsModel>()!.Enabled = hasVehicle;
        (transparentButton.Plastic, transparentButton.Icon) = hasVehicle ? (Plastic.None, null) : (Plastic.Plain, plusIcon);
        if (!hasVehicle)
        {
            var key = transparentButton.Rect;
            (key.AnchorMin, key.AnchorMax, key.Pivot) = (new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0.5f, 0));
            (key.AnchoredPosition, key.SizeDelta) = (new Vector2(0, 40), new Vector2(PlusSize));
        }
    }

    private void OnClicked() => ButtonEvent?.Invoke(index);
}
