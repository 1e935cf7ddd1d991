using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Brings in what replicated entities and predicted rules need. Every match has it, with a network or without.</summary>
/// <param name="borrowed">Who gives it back; without one, <see cref="HcRemoveNetworkSimulationSystemsModifier"/> does.</param>
public sealed class HcAddNetworkSimulationSystemsModifier(Borrowed? borrowed = null) : IHcWorldModifier
{
    internal static readonly Type[] Systems =
    [
        typeof(HcNetEntitySpawnGroup),
        typeof(HcNetEntitySpawnEcbs),
        typeof(HcNetEntityPredictionGroup),
        typeof(HcNetPredictionStartSystem),
        typeof(HcNetEntityPredictionEndEcbs),
        typeof(HcNetPredictedEventGroup),
    ];

    /// <summary>Only where there is physics.</summary>
    internal static readonly Type[] PhysicsSystems =
    [
        typeof(HcNetPrePhysicsStepSystem),
        typeof(HcNetPhysicsStepSystem),
        typeof(HcNetPostPhysicsStepSystem),
    ];

    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        var hasPhysics = context.GetSystemNoRefCount<PhysicsBuildSystem>() is not null;
        foreach (var system in hasPhysics ? Systems.Concat(PhysicsSystems) : Systems)
        {
            _ = borrowed?.System(context, system) ?? context.RequestSystem(system);
        }
    }
}
