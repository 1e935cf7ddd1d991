using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Lets gadgets aim at a vehicle: a ball that they must see.</summary>
public struct TargetableData : IComponent
{
    /// <summary>In the vehicle's own space.</summary>
    public Vector3 TargetCenterOffset;

    public float VolumeRadius;
}

/// <summary>Where gadgets aim at a kind of vehicle.</summary>
public sealed class TargetableConfiguration : DataAssetVariant
{
    public Vector3 centerOffset;
    public float volumeRadius = 1;

    public TargetableData ToComponentData() => new() { TargetCenterOffset = centerOffset, VolumeRadius = volumeRadius };
}

/// <summary>Makes an entity a target: gadgets find it, explosions reach it and stuns hold it.</summary>
public sealed class TargetableAuthoring : Authoring
{
    public TargetableConfiguration targetableConfiguration = null!;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (targetableConfiguration is null)
        {
            context.Fail("A target needs a targetableConfiguration.");
            return;
        }

        var target = targetableConfiguration.ToComponentData();
        entities.Add(entity, target);
        entities.Add(entity, new ExplosionReceiverData
        {
            TargetCenterOffset = target.TargetCenterOffset,
            VolumeRadius = target.VolumeRadius,
        });
        entities.Add<StunnableComponent>(entity);
        if (!entities.Has<PhysicsGravityFactor>(entity))
        {
            entities.Add(entity, new PhysicsGravityFactor { Value = 1 });
        }
    }
}
