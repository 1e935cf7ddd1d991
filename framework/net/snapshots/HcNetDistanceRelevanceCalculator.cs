using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Halcyon.Net;

/// <summary>Lets a client care less about what is far from its player.</summary>
public abstract class HcNetDistanceRelevanceCalculator(World world) : IHcNetEntityRelevanceCalculator
{
    private readonly Query entities = world.Entities.Query<HcNetEntity, Translation>();

    /// <summary>Up to here everything counts in full.</summary>
    protected abstract float MinDistance { get; }

    /// <summary>From here on nothing counts.</summary>
    protected abstract float MaxDistance { get; }

    public void Calculate(int playerId, HcNetEntityPriorityUpdateBuffer client)
    {
        var observer = GetClientObserverPosition(playerId);
        var (min, max) = (MinDistance * MinDistance, MaxDistance * MaxDistance);
        foreach (var row in entities)
        {
            var distance = Vector3.DistanceSquared(observer, row.Read<Translation>().Value);
            client.SetEntityRelevance(row.Read<HcNetEntity>().netEntId, Scalar.Clamp((distance - max) / (min - max), 0, 1));
        }
    }

    /// <summary>Where the player looks from.</summary>
    protected abstract Vector3 GetClientObserverPosition(int playerId);
}
