using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Presentation;

/// <summary>Tells a coin who has it. One that is carried when it is first seen, is with its collector at once.</summary>
public sealed class CollectableExporter : HcEntitySceneObjectExporter
{
    private CollectableVisuals? visuals;
    private CollectableContainer? collectableContainer;
    private CollectableState? state;
    private Entity collector;

    /// <summary>Who joins late may see a coin before the vehicle that carries it.</summary>
    private bool isCollectorAwaited;

    public override void OnCreate()
    {
        visuals = ExportSceneObject.Get<CollectableVisuals>();
        (state, collector, collectableContainer, isCollectorAwaited) = (null, default, null, false);
    }

    public override void OnExport()
    {
        ref readonly var collectable = ref GetComponentData<CollectableComponent>();
        var hasCollectorAppeared = isCollectorAwaited && GetEntitySceneObject(collectable.collectorEntity.entity) is not null;

        // After a gap in the line it may have been dropped and collected anew.
        var hasChangedHands = collectable.state == CollectableState.Collected && collectable.collectorEntity.entity != collector;
        if (collectable.state == state && !hasCollectorAppeared && !hasChangedHands)
        {
            return;
        }

        var wasTakenUnseen = state is null || hasCollectorAppeared;
        state = collectable.state;
        if (collectable.collectorEntity.entity != collector || hasCollectorAppeared)
        {
            collector = collectable.collectorEntity.entity;
            collectableContainer = GetEntitySceneObject(collector)?.GetInChildren<CollectableContainer>();
        }

        if (wasTakenUnseen && collectableContainer is not null)
        {
            ExportSceneObject.Transform.Position = collectableContainer.StackAnchor.Position;
        }

        isCollectorAwaited = state == CollectableState.Collected && GetEntitySceneObject(collector) is null;
        visuals?.UpdateCollectableState(collectable, collectableContainer);
    }

    public override void OnDestroy() => visuals?.SetFree();
}
