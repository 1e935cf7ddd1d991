using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Takes back what <see cref="HcAddNetworkSimulationSystemsModifier"/> brought in.</summary>
public sealed class HcRemoveNetworkSimulationSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        context.ReleaseSystem<HcNetEntitySpawnGroup>();
        context.ReleaseSystem<HcNetEntitySpawnEcbs>();
        context.ReleaseSystem<HcNetPredictionStartSystem>();
        context.ReleaseSystem<HcNetEntityPredictionEndEcbs>();
        context.ReleaseSystem<HcNetPredictedEventGroup>();
        context.ReleaseSystem<HcNetEntityPredictionGroup>();
        if (context.GetSystemNoRefCount<HcNetPhysicsStepSystem>() is not null)
        {
            context.ReleaseSystem<HcNetPrePhysicsStepSystem>();
            context.ReleaseSystem<HcNetPhysicsStepSystem>();
            context.ReleaseSystem<HcNetPostPhysicsStepSystem>();
        }
    }
}
