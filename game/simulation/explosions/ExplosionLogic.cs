using System.Numerics;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

public static class ExplosionLogic
{
    /// <summary>Whether an explosion reaches the ball around something.</summary>
    public static bool Reaches(Vector3 position, float radius, Vector3 center, float volumeRadius) =>
        radius >= (position - center).Magnitude() - volumeRadius;

    /// <summary>Nobody hurts himself or his team. What belongs to nobody can be hurt by all.</summary>
    public static bool ExplosionCanAffectEntity(Entity origin, Entity affected, EntityManager entities) =>
        !entities.TryRead<HcOwnedByPlayer>(affected, out var affectedOwner)
        || !entities.TryRead<HcOwnedByPlayer>(origin, out var originOwner)
        || (affectedOwner.playerId != originOwner.playerId
            && TeamComponentUtils.CanAimTargetTeam(
                TeamComponentUtils.GetEntityTeamComponent(origin, entities),
                TeamComponentUtils.GetEntityTeamComponent(affected, entities)));
}
