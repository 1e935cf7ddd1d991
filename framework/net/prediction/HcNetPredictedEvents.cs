using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Closes each predicted tick: the events of the tick are forgotten, so that a tick computed anew tells its own.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class HcNetPredictedEventGroup(World world) : SystemGroup(world);

/// <summary>Events that predicted systems tell each other within one predicted tick.</summary>
[UpdateIn<HcNetPredictedEventGroup>]
public abstract class HcNetPredictedEventSystem<T>(World world) : HcEventSystem<T>(world) where T : struct;
