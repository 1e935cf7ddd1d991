using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>
/// The base of predicted rules that do what other rules ask of them, later in the same tick. It runs even when no entity
/// matches, since a request left over would be met in a wrong tick.
/// </summary>
[UpdateAlways]
public abstract class PredictionUpdateRequesterSystem<T>(World world) : HcNetPredictionUpdateSystem(world) where T : struct
{
    /// <summary>What was asked for and not yet done. The derived system takes all of it in each tick.</summary>
    public Queue<T> Requests { get; } = new();

    /// <summary>What a rule that asks needs to know of this system.</summary>
    public Requester CreateRequester() => new(Requests);

    public readonly struct Requester(Queue<T> requests)
    {
        public void Request(in T request) => requests.Enqueue(request);
    }
}
