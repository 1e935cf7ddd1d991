using Zell.Engine.Physics;

namespace Zell.Halcyon.Session;

/// <summary>Gives a session's world physics, which only some sessions need.</summary>
public sealed class HcAddPhysicsSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        // The engine's systems know nothing of fixed steps, so they are put there by hand.
        var steps = context.GetSystemNoRefCount<HcFixedStepGroup>()!;
        var step = context.RequestSystem<PhysicsStepSystem>();
        step.TimeStep = session.GetTimeComponent().fixedDeltaTime;
        steps.Add(context.RequestSystem<PhysicsBuildSystem>());
        steps.Add(step);
        steps.Add(context.RequestSystem<PhysicsExportSystem>());
        context.RequestSystem<HcCacheRigidbodyIndexSystem>();
        context.RequestSystem<HcPrePhysicsGroup>();
        context.RequestSystem<HcPrePhysicsEcbs>();
        context.RequestSystem<HcPrePhysicsStepGroup>();
        context.RequestSystem<HcPostPhysicsStepGroup>();
        context.RequestSystem<HcPostPhysicsEcbs>();
        context.RequestSystem<HcPostPhysicsGroup>();
        steps.Add(context.RequestSystem<PhysicsEndSystem>());
    }
}

/// <summary>Takes back what <see cref="HcAddPhysicsSystemsModifier"/> gave.</summary>
public sealed class HcRemovePhysicsSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        context.ReleaseSystem<PhysicsBuildSystem>();
        context.ReleaseSystem<PhysicsStepSystem>();
        context.ReleaseSystem<PhysicsExportSystem>();
        context.ReleaseSystem<HcCacheRigidbodyIndexSystem>();
        context.ReleaseSystem<HcPrePhysicsGroup>();
        context.ReleaseSystem<HcPrePhysicsEcbs>();
        context.ReleaseSystem<HcPrePhysicsStepGroup>();
        context.ReleaseSystem<HcPostPhysicsStepGroup>();
        context.ReleaseSystem<HcPostPhysicsEcbs>();
        context.ReleaseSystem<HcPostPhysicsGroup>();
        context.ReleaseSystem<PhysicsEndSystem>();
    }
}
