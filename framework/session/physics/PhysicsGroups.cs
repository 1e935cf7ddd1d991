using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Halcyon.Session;

/// <summary>What must be done before the physics world is built from the entities.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateBefore<PhysicsBuildSystem>]
public sealed class HcPrePhysicsGroup(World world) : SystemGroup(world);

[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPrePhysicsGroup>, UpdateBefore<PhysicsBuildSystem>]
public sealed class HcPrePhysicsEcbs(World world) : CommandBufferSystem(world);

/// <summary>What may still change bodies before they are stepped.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<PhysicsBuildSystem>, UpdateBefore<PhysicsStepSystem>]
public sealed class HcPrePhysicsStepGroup(World world) : SystemGroup(world);

/// <summary>What may still change bodies before they are written back.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<PhysicsStepSystem>, UpdateBefore<PhysicsExportSystem>]
public sealed class HcPostPhysicsStepGroup(World world) : SystemGroup(world);

/// <summary>What follows the entities when they have moved.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<PhysicsExportSystem>, UpdateBefore<PhysicsEndSystem>]
public sealed class HcPostPhysicsGroup(World world) : SystemGroup(world);

[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPostPhysicsGroup>, UpdateBefore<PhysicsEndSystem>]
public sealed class HcPostPhysicsEcbs(World world) : CommandBufferSystem(world);
