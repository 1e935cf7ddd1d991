using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Runs once a frame before the fixed steps: the network is read here.</summary>
[UpdateIn<HalcyonGroup>]
public sealed class HcPreSimGroup(World world) : SystemGroup(world);

/// <summary>Runs once a frame after the fixed steps: the presentation follows here.</summary>
[UpdateIn<HalcyonGroup>, UpdateAfter<HcFixedSimGroup>]
public sealed class HcPostSimGroup(World world) : SystemGroup(world);
