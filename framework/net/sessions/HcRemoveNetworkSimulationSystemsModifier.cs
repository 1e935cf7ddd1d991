/*
 * Releases the systems that the adding modifier lists, in list order, with its physics systems
 * last and only if the world has the physics step system.
 */
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Takes back what <see cref="HcAddNetworkSimulationSystemsModifier"/> brought in.</summary>
public sealed class HcRemoveNetworkSimulationSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        // This lookup takes no reference, so the check itself leaves nothing to release.
        var hasPhysics = context.GetSystemNoRefCount<HcNetPhysicsStepSystem>() is not null;
        var systems = HcAddNetworkSimulationSystemsModifier.Systems;
        foreach (var system in hasPhysics ? systems.Concat(HcAddNetworkSimulationSystemsModifier.PhysicsSystems) : systems)
        {
            context.ReleaseSystem(system);
        }
    }
}
