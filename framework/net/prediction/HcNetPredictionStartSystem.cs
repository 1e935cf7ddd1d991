using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Opens each predicted tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class HcNetPredictionStartSystem(World world) : EntitySystem(world)
{
    protected override void OnUpdate()
    {
    }
}
