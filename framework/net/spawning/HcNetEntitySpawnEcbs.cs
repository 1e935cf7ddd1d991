using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Makes the changes that the spawn systems have recorded.</summary>
[UpdateIn<HcNetEntitySpawnGroup>]
public sealed class HcNetEntitySpawnEcbs(World world) : CommandBufferSystem(world);
