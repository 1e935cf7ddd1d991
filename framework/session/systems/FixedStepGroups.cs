using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

[UpdateIn<HcFixedSimGroup>]
public sealed class HcPreFixedStepGroup(World world) : SystemGroup(world);

/// <summary>One step of the simulation: input, physics, the rules of the game.</summary>
[UpdateIn<HcFixedSimGroup>, UpdateAfter<HcPreFixedStepGroup>]
public sealed class HcFixedStepGroup(World world) : SystemGroup(world);

[UpdateIn<HcFixedSimGroup>, UpdateAfter<HcFixedStepGroup>]
public sealed class HcPostFixedStepGroup(World world) : SystemGroup(world);

/// <summary>Makes the changes recorded during a step.</summary>
[UpdateIn<HcFixedSimGroup>, UpdateAfter<HcPostFixedStepGroup>]
public sealed class HcPostFixedStepEcbs(World world) : CommandBufferSystem(world);
