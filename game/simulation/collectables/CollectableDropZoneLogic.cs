using System.Numerics;

namespace Zell.Clankers.Simulation;

public static class CollectableDropZoneLogic
{
    public static bool IsValidDropZoneForCollectorTeam(TeamComponent dropZoneTeam, TeamComponent collectorTeam) =>
        dropZoneTeam.Value == TeamComponent.Team.None || dropZoneTeam.Value == collectorTeam.Value;

    public static bool IsCollectorCarryingCollectables(in CollectorComponent collector) => collector.collectablesCount > 0;

    public static bool IsCollectorInsideDropZone(
        in CollectableDropZoneComponent dropZone, Vector3 dropZonePosition, Vector3 collectorPosition) =>
        (collectorPosition - dropZonePosition).SqrMagnitude() <= dropZone.collectionDistance * dropZone.collectionDistance;
}
