using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Writes to the network at the end of every fixed step. A frame without a step sends nothing.</summary>
[UpdateIn<HcFixedSimGroup>, UpdateAfter<HcPostFixedStepEcbs>]
public sealed class HcNetPostSimGroup(World world) : SystemGroup(world);

/// <summary>The last thing that the network does in a fixed step.</summary>
[UpdateIn<HcFixedSimGroup>, UpdateAfter<HcNetPostSimGroup>]
public sealed class HcNetPostSimEcbs(World world) : CommandBufferSystem(world);
