using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Brings in what replicated entities and predicted rules need. Every match has it, with a network or without.</summary>
public sealed class HcAddNetworkSimulationSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        context.RequestSystem<HcNetEntitySpawnGroup>();
        context.RequestSystem<HcNetEntitySpawnEcbs>();
        context.RequestSystem<HcNetEntityPredictionGroup>();
        context.RequestSystem<HcNetPredictionStartSystem>();
        context.RequestSystem<HcNetEntityPredictionEndEcbs>();
        context.RequestSystem<HcNetPredictedEventGroup>();
        if (context.GetSystemNoRefCount<PhysicsBuildSystem>() is not null)
        {
            context.RequestSystem<HcNetPrePhysicsStepSystem>();
            context.RequestSystem<HcNetPhysicsStepSystem>();
            context.RequestSystem<HcNetPostPhysicsStepSystem>();
        }
    }
}
