using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The places for the player's vehicles. Each gets its button when it is first needed.</summary>
public sealed class VehiclesLobbyView : ViewBehaviour
{
    /// <summary>The parts of the screen in which the places are.</summary>
    public List<Transform> vehiclesPositions = [];

    /// <summary>Where the vehicles stand, one for each place.</summary>
    public List<VehicleMetaView> vehicleMetaViews = [];

    public SceneObject vehicleButtonPrefab = null!;

    public bool IsLoading => vehicleMetaViews.Exists(static view => view.IsLoading);

    public int GetMaxVehiclesOnScreen() => vehiclesPositions.Count;

    public void Set3DVisible(bool visible)
    {
        Owner.SetActive(visible);
        vehicleMetaViews.ForEach(view => view.Owner.SetActive(visible));
    }

    public void AddVehicle(int slot, LoadOperation<SceneObject> handle, Action<int> onClick) =>
        GetButton(slot, onClick).InitWithVehicle(slot, handle);

    public void AddVehiclePlusButton(int slot, Action<int> onClick) => GetButton(slot, onClick).InitWithPlusButton(slot);

    public void RemoveVehicles() => vehicleMetaViews.ForEach(view => view.RemoveListener());

    private VehicleLobbyButtonView GetButton(int slot, Action<int> onClick)
    {
        var place = vehiclesPositions[slot].Owner;
        var button = place.GetInChildren<VehicleLobbyButtonView>(includeInactive: true);
        if (button is null)
        {
            button = SceneObject.Instantiate(vehicleButtonPrefab, place).GetRequired<VehicleLobbyButtonView>();
            button.SetModel(vehicleMetaViews[slot]);
        }

        button.ButtonEvent = onClick;
        return button;
    }
}
