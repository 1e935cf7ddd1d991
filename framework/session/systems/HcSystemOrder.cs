using Zell.Engine.Physics;

namespace Zell.Halcyon.Session;

/// <summary>The published order of the framework's own systems, for sessions that bring no order of their own.</summary>
public static class HcSystemOrder
{
    /// <summary>One fixed step.</summary>
    public static IReadOnlyList<Type> Framework { get; } =
    [
        typeof(HcPrePhysicsGroup),
        typeof(HcPrePhysicsEcbs),
        typeof(HcPlayerInputSystem),
        typeof(PhysicsBuildSystem),
        typeof(HcPrePhysicsStepGroup),
        typeof(PhysicsStepSystem),
        typeof(HcPostPhysicsStepGroup),
        typeof(HcCacheRigidbodyIndexSystem),
        typeof(PhysicsExportSystem),
        typeof(HcPostPhysicsGroup),
        typeof(HcPostPhysicsEcbs),
        typeof(PhysicsEndSystem),
    ];
}
