using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Forgets the rays of the last tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class RaycastClearRequestsSystem(World world) : EntitySystem(world)
{
    protected override void OnUpdate() => World.System<RaycastPerformRequestsSystem>().Clear();
}
