using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>Where a driver wants to go, and whether to shoot.</summary>
internal sealed class DriverGoals(EntityManager entities)
{
    /// <summary>With so many coins one goes home.</summary>
    private const int Enough = 4;

    /// <summary>The seconds left of a match in which one brings home what one has.</summary>
    private const float LastSeconds = 12;

    private readonly Query coins = entities.Query<CollectableComponent, Translation>();
    private readonly Query zones = entities.Query<CollectableDropZoneComponent, TeamComponent, Translation>();
    private readonly Query vehicles = entities.Query<VehicleEntity, TeamComponent, HealthComponent, Translation>();

    public Vector3 Choose(Entity vehicle, Vector3 position)
    {
        var carried = entities.Read<CollectorComponent>(vehicle).collectablesCount;
        var isLate = entities.HasSingleton<GamemodeComponent>() && entities.Singleton<GamemodeComponent>().timer < LastSeconds;
        if (carried >= Enough || (carried > 0 && isLate))
        {
            return FindHome(vehicle) ?? position;
        }

        var prey = FindEnemy(vehicle, position, onlyRich: true);
        var coin = FindCoin(position);
        if (prey is null && coin is null)
        {
            return FindEnemy(vehicle, position, onlyRich: false) ?? position;
        }

        return IsNearer(prey, coin, position) ? prey!.Value : coin ?? position;
    }

    /// <summary>Some gadgets find their targets themselves. The others need a steady hand, or a crowd.</summary>
    public bool IsWorthShooting(Entity vehicle, Vector3 position, Quaternion rotation)
    {
        if (entities.Read<GadgetComponent>(vehicle).HasTarget)
        {
            return true;
        }

        if (FindEnemy(vehicle, position, onlyRich: false) is not { } enemy)
        {
            return false;
        }

        var way = Vector3.Transform(enemy - position, Quaternion.Conjugate(rotation));
        return way.Length() < 7 || (way.Z is > 0 and < 35 && MathF.Abs(way.X) < 1.5f);
    }

    private static bool IsNearer(Vector3? one, Vector3? other, Vector3 position) =>
        one is not null && (other is null || Vector3.Distance(position, one.Value) < Vector3.Distance(position, other.Value));

    private Vector3? FindHome(Entity vehicle)
    {
        var team = entities.Read<TeamComponent>(vehicle);
        foreach (var zone in zones)
        {
            if (CollectableDropZoneLogic.IsValidDropZoneForCollectorTeam(zone.Read<TeamComponent>(), team))
            {
                return zone.Read<Translation>().Value;
            }
        }

        return null;
    }

    private Vector3? FindCoin(Vector3 position)
    {
        Vector3? nearest = null;
        foreach (var coin in coins)
        {
            var place = coin.Read<Translation>().Value;
            if (coin.Read<CollectableComponent>().state == CollectableState.Idle && IsNearer(place, nearest, position))
            {
                nearest = place;
            }
        }

        return nearest;
    }

    /// <param name="vehicle">Whose enemy.</param>
    /// <param name="position">Where that vehicle is.</param>
    /// <param name="onlyRich">Whether only those count who carry coins.</param>
    private Vector3? FindEnemy(Entity vehicle, Vector3 position, bool onlyRich)
    {
        Vector3? nearest = null;
        foreach (var other in vehicles)
        {
            var place = other.Read<Translation>().Value;
            if (other.Entity != vehicle
                && other.Read<HealthComponent>().Health > 0
                && TeamComponentUtils.CanAimTargetTeam(entities.Read<TeamComponent>(vehicle), other.Read<TeamComponent>())
                && (!onlyRich || entities.Read<CollectorComponent>(other.Entity).collectablesCount > 1)
                && IsNearer(place, nearest, position))
            {
                nearest = place;
            }
        }

        return nearest;
    }
}
