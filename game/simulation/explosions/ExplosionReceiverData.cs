using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Lets explosions reach an entity: as soon as they touch a ball around it.</summary>
public struct ExplosionReceiverData : IComponent
{
    /// <summary>In the entity's own space.</summary>
    public Vector3 TargetCenterOffset;

    public float VolumeRadius;
}

public sealed class ExplosionReceiverAuthoring : Authoring
{
    public Vector3 offset;
    public float radius = 1;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new ExplosionReceiverData { TargetCenterOffset = offset, VolumeRadius = radius });
}
