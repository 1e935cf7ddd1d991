using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>The base of rules that need rays. They ask in time, and read the results later in the same tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public abstract class RaycastRequesterJobSystem(World world) : EntitySystem(world)
{
    protected abstract RaycastRequestContext Context { get; }

    /// <summary>Where to add the rays, by the entity that asks for them.</summary>
    protected EntityLists<RaycastRequest> RaycastRequests => World.System<RaycastPerformRequestsSystem>().GetRaycastRequests(Context);

    protected sealed override void OnUpdate() => OnUpdateRequest();

    protected abstract void OnUpdateRequest();
}
