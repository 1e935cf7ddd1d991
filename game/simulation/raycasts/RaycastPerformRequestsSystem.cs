using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Casts all rays that were asked for in this tick, among the bodies as they stand before the physics step.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class RaycastPerformRequestsSystem(World world) : EntitySystem(world)
{
    private readonly RaysOfContext[] raysByContext = [.. Enum.GetValues<RaycastRequestContext>().Select(_ => new RaysOfContext())];

    public EntityLists<RaycastRequest> GetRaycastRequests(RaycastRequestContext context) => raysByContext[(int)context].Requests;

    /// <summary>The results by the entity that asked, in the order in which it did.</summary>
    public EntityLists<RaycastResult> GetRaycastResults(RaycastRequestContext context) => raysByContext[(int)context].Results;

    public static RaycastResult Cast(PhysicsWorld physics, in RaycastRequest request)
    {
        var hasHitted = physics.RayCast(request.raycastInput, out var hit);
        var valid = request.validLengthPercent;
        return new RaycastResult
        {
            hasHitted = hasHitted,
            raycastHit = hit,
            raycastInput = request.raycastInput,
            validLengthPercent = valid,
            validFraction = hit.Fraction <= valid ? hit.Fraction : hit.Fraction - (1 - valid),
        };
    }

    internal void Clear()
    {
        foreach (var rays in raysByContext)
        {
            rays.Requests.Clear();
            rays.Results.Clear();
        }
    }

    protected override void OnUpdate()
    {
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        foreach (var rays in raysByContext)
        {
            foreach (var entity in rays.Requests.Entities)
            {
                foreach (ref readonly var request in rays.Requests[entity])
                {
                    rays.Results.Add(entity, Cast(physics, request));
                }
            }
        }
    }

    private sealed class RaysOfContext
    {
        internal EntityLists<RaycastRequest> Requests { get; } = new();

        internal EntityLists<RaycastResult> Results { get; } = new();
    }
}
