using Zell.Clankers.Presentation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A vehicle of the player, as it stands in the menus.</summary>
public sealed class VehicleMetaView : MetaView
{
    protected override string Kind => "Vehicle";

    public void AddVehicle(LoadOperation<SceneObject> handle, Action? onVehicleLoaded = null) => Show(handle, onVehicleLoaded);

    /// <summary>It is a vehicle of a match, which nobody drives here.</summary>
    protected override void OnShown(SceneObject instance)
    {
        if (instance.Get<VehicleModel>() is not null && instance.Get<ParkedVehicle>() is null)
        {
            instance.Add<ParkedVehicle>();
        }

        base.OnShown(instance);
    }
}
