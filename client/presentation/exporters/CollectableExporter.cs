using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Tells a coin who has it. One that is carried when it is first seen, is with its collector at once.</summary>
public sealed class CollectableExporter : HcEntitySceneObjectExporter
{
    private CollectableVisuals? visuals;
    private CollectableContainer? collectableContainer;
    private CollectableState state;
    private Entity collector;

    public override void OnCreate() => visuals = ExportSceneObject.Get<CollectableVisuals>();

    public override void OnExport()
    {
        ref readonly var collectable = ref GetComponentData<CollectableComponent>();
        if (collectable.state == state)
        {
            return;
        }

        state = collectable.state;
        if (collectable.collectorEntity.entity != collector)
        {
            collector = collectable.collectorEntity.entity;
            collectableContainer = GetEntitySceneObject(collector)?.GetInChildren<CollectableContainer>();
        }

        visuals?.UpdateCollectableState(collectable, collectableContainer);
    }
}
