using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Shows a player whose vehicle is gone those that he has chosen, and lets him say which one comes back: by digit, by left and right on a
/// gamepad, or by a press. Who has chosen only one has nothing to say.
/// </summary>
/// <remarks>It reads the digits before the developers' cameras do.</remarks>
[UpdateOrder(-10)]
public sealed class UIVehicleChoice : Behaviour
{
    /// <summary>What stands above the pictures gives way by so many units.</summary>
    private const float Room = 66;

    private const float Pushed = 0.5f;

    public UIPlayerDataProvider playerDataProvider = null!;

    public VehicleUIAssetsConfiguration vehicleUiAssetsConfiguration = null!;

    /// <summary>Holds the pictures.</summary>
    public SceneObject root = null!;

    /// <summary>One for each place in the lobby.</summary>
    public VehicleChoiceKey[] keys = [];

    public RectTransform above = null!;

    /// <summary>Has no place beside the pictures.</summary>
    public SceneObject health = null!;

    private GamePlayerState? player;
    private int marked = -1;

    /// <summary>A wish that came too late counts for the next loss.</summary>
    private int wish = -1;

    /// <summary>Those of the player in front of the screen, if there is one.</summary>
    public IReadOnlyList<VehicleChoice> Vehicles
    {
        get;
        set
        {
            field = [.. value.Take(keys.Length)];
            for (var place = 0; place < field.Count; place++)
            {
                keys[place].Show(vehicleUiAssetsConfiguration.GetVehicleSprite(field[place].Vehicle), Key.Digit1 + place);
            }
        }
    } = [];

    /// <summary>Shows the pictures, if there are any, or hides them.</summary>
    public void SetVisible(bool isVisible)
    {
        isVisible &= Vehicles.Count > 1;
        if (isVisible == root.IsActive)
        {
            return;
        }

        root.SetActive(isVisible);
        health.SetActive(!isVisible);
        above.AnchoredPosition = new(0, isVisible ? Room : 0);
        if (isVisible)
        {
            var driven = FindDriven();
            wish = wish == driven ? -1 : wish;
            Mark(wish >= 0 ? wish : driven);
            root.Get<ClipPlayer>()?.Play();
        }
    }

    protected override void OnAwake()
    {
        for (var place = 0; place < keys.Length; place++)
        {
            var chosen = place;
            keys[place].Clicked += () => Wish(chosen);
        }
    }

    protected override void OnStart()
    {
        player = (playerDataProvider.observer as GameObserverBehaviour)?.TargetPlayer?.GetPlayerState<GamePlayerState>();
        Vehicles = player?.Choices ?? Vehicles;
    }

    protected override void OnUpdate()
    {
        var devices = Runtime.Current.Devices;
        if (!root.IsActive || devices.Keyboard.WantsText)
        {
            return;
        }

        for (var place = 0; place < keys.Length; place++)
        {
            if (devices.Keyboard.TakePress(Key.Digit1 + place))
            {
                Press(place);
            }
        }

        for (var i = 0; i < devices.Gamepads.Count; i++)
        {
            var isRight = devices.Gamepads[i].WasPushed(GamepadControl.PadRight, Pushed);
            if (isRight || devices.Gamepads[i].WasPushed(GamepadControl.PadLeft, Pushed))
            {
                Press(marked + (isRight ? 1 : -1));
            }
        }
    }

    private void Press(int place)
    {
        if (place >= 0 && place < Vehicles.Count)
        {
            keys[place].Submit();
        }
    }

    private void Wish(int place)
    {
        wish = place;
        Mark(place);
        player?.RequestVehicleChange(Vehicles[place].Type);
    }

    private void Mark(int place)
    {
        marked = place;
        for (var i = 0; i < keys.Length; i++)
        {
            keys[i].mark.SetActive(i == place);
        }
    }

    /// <summary>The place of the vehicle that is broken; a server may know it at another level.</summary>
    private int FindDriven()
    {
        var entities = playerDataProvider.observer?.HalcyonSession?.EntityManager;
        var vehicle = playerDataProvider.observer?.TargetEntity.entity ?? default;
        if (entities is null || !entities.TryRead<VehicleTypeIdentifier>(vehicle, out var type))
        {
            return 0;
        }

        return Vehicles.Index().FirstOrDefault(
            choice => choice.Item.Type / VehicleManager.VehicleLevels == type.Value / VehicleManager.VehicleLevels, (-1, default)).Index;
    }
}
