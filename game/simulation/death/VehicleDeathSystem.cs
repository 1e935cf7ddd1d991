using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Takes dead vehicles out of play: what is left of them may lie around for a while, but not until they come back.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehicleDeathSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    /// <summary>The seconds before its respawn in which a vehicle is gone.</summary>
    public const float DeathTime = 5;

    private readonly Query vehicles = world.Query<VehiclePhysicsFreeze, InvisibleComponent, StunnableComponent>()
        .With<PhysicsGravityFactor, RespawnTimerComponent>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        foreach (var vehicle in vehicles)
        {
            if (vehicle.Read<RespawnTimerComponent>().RespawnTimer is > 0 and <= DeathTime)
            {
                vehicle.Write<VehiclePhysicsFreeze>().Value = true;
                vehicle.Write<InvisibleComponent>().Value = true;
                StunnedTargetLogic.StopStunTarget(ref vehicle.Write<StunnableComponent>(), ref vehicle.Write<PhysicsGravityFactor>());
            }
        }
    }
}
