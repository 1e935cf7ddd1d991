using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Pushes what gadgets and explosions have hit in this tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class ImpulseSystem(World world) : PredictionUpdateRequesterSystem<ImpulseRequest>(world)
{
    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        while (Requests.TryDequeue(out var request))
        {
            // What was destroyed meanwhile, or never had a body, can't be pushed.
            var body = Entities.BodyOf(request.target, physics);
            if (body.Exists)
            {
                ImpulseRequestLogic.ProcessImpulse(request, body);
            }
        }
    }
}
