using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Loads the models that screens show, and holds the latest of them. What a screen shows already stays when one goes.</summary>
public abstract class MetaViewProvider<TKey> : Behaviour
    where TKey : notnull
{
    private const int MaximumLoaded = 3;

    private readonly List<(TKey Key, LoadOperation<SceneObject> Handle)> loaded = [];

    protected LoadOperation<SceneObject> GetHandle(TKey key)
    {
        if (loaded.Find(entry => entry.Key.Equals(key)).Handle is { } known)
        {
            return known;
        }

        if (loaded.Count > MaximumLoaded)
        {
            loaded[0].Handle.Release();
            loaded.RemoveAt(0);
        }

        var handle = Load(key);
        loaded.Add((key, handle));
        return handle;
    }

    protected abstract LoadOperation<SceneObject> Load(TKey key);

    protected override void OnAwake() => this.Inject(ContextId.Main);

    protected override void OnDestroy()
    {
        loaded.ForEach(entry => entry.Handle.Release());
        loaded.Clear();
    }
}

public sealed class VehicleMetaViewProvider : MetaViewProvider<VehicleId>
{
    private VehicleManager vehicleManager = null!;

    [Inject]
    public void DoInject(VehicleManager vehicleManager) => this.vehicleManager = vehicleManager;

    public LoadOperation<SceneObject> GetVehicle(VehicleId vehicleId) => GetHandle(vehicleId);

    public IReadOnlyList<VehicleId> GetVehicleIdList() => vehicleManager.GetContentIdsList();

    protected override LoadOperation<SceneObject> Load(VehicleId key) =>
        vehicleManager.GetVehicle(key)?.metaPrefab.LoadAssetAsync() ?? LoadOperation<SceneObject>.None;
}

public sealed class PilotMetaViewProvider : MetaViewProvider<string>
{
    private PilotManager pilotManager = null!;

    [Inject]
    public void DoInject(PilotManager pilotManager) => this.pilotManager = pilotManager;

    public LoadOperation<SceneObject> GetPilot(string pilotId) => GetHandle(pilotId);

    public IReadOnlyList<string> GetPilotsIdList() => pilotManager.GetContentNamesList();

    protected override LoadOperation<SceneObject> Load(string key) =>
        pilotManager.GetPilotDefinition(key)?.metaPrefab.LoadAssetAsync() ?? LoadOperation<SceneObject>.None;

    protected override void OnDestroy()
    {
        EngineLog.Info("PilotMetaProvider DESTROYING");
        base.OnDestroy();
    }
}
