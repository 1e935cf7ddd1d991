using Zell.Engine.Physics;

namespace Zell.Halcyon.Session;

/// <summary>Gives a session's world physics, which only some sessions need.</summary>
/// <param name="borrowed">Who gives it back; without one, <see cref="HcRemovePhysicsSystemsModifier"/> does.</param>
public sealed class HcAddPhysicsSystemsModifier(Borrowed? borrowed = null) : IHcWorldModifier
{
    internal static readonly Type[] Systems =
    [
        typeof(PhysicsStepSystem),
        typeof(PhysicsBuildSystem),
        typeof(PhysicsExportSystem),
        typeof(HcCacheRigidbodyIndexSystem),
        typeof(HcPrePhysicsGroup),
        typeof(HcPrePhysicsEcbs),
        typeof(HcPrePhysicsStepGroup),
        typeof(HcPostPhysicsStepGroup),
        typeof(HcPostPhysicsEcbs),
        typeof(HcPostPhysicsGroup),
        typeof(PhysicsEndSystem),
    ];

    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        // The engine's systems know nothing of fixed steps, so they are put there by hand.
        var steps = context.GetSystemNoRefCount<HcFixedStepGroup>()!;
        foreach (var type in Systems)
        {
            steps.Add(borrowed?.System(context, type) ?? context.RequestSystem(type));
        }

        context.GetSystemNoRefCount<PhysicsStepSystem>()!.TimeStep = session.GetTimeComponent().fixedDeltaTime;
    }
}

/// <summary>Takes back what <see cref="HcAddPhysicsSystemsModifier"/> gave.</summary>
public sealed class HcRemovePhysicsSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context)
    {
        foreach (var system in HcAddPhysicsSystemsModifier.Systems.Reverse())
        {
            context.ReleaseSystem(system);
        }
    }
}
