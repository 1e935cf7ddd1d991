using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Makes the changes that the rules have recorded during a predicted tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class HcNetEntityPredictionEndEcbs(World world) : CommandBufferSystem(world);
