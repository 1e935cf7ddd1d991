using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// The rules of the game: everything on which server and clients must agree, run once for each predicted tick. A server predicts
/// one tick a step. A client goes on from the newest state that it knows from the server: when a new one has come, it computes all
/// ticks from there anew, else only the next.
/// </summary>
[UpdateIn<HcFixedStepGroup>]
[UpdateAfter<HcNetEntitySpawnGroup>, UpdateAfter<HcCacheRigidbodyIndexSystem>, UpdateBefore<PhysicsExportSystem>]
public sealed class HcNetEntityPredictionGroup(World world) : SystemGroup(world)
{
    private static readonly PinnedOrder Order = new(
        first: [typeof(HcNetApplyInputSystem), typeof(HcNetPredictionStartSystem), typeof(HcNetPrePhysicsStepSystem)],
        last: [typeof(HcNetPostPhysicsStepSystem), typeof(HcNetEntityPredictionEndEcbs), typeof(HcNetPredictedEventGroup)]);

    /// <summary>How many ticks have run so far in this update; 0 during the first, and on a server always.</summary>
    public int PredictionTicksThisFrame { get; private set; }

    protected override IEnumerable<EntitySystem> Sort(IReadOnlyList<EntitySystem> members) => Order.Sort(members, base.Sort);

    /// <summary>Peers disagree about rules whose order is left to chance: where a list places this group, it places its members, too.</summary>
    protected override void Admit(EntitySystem system)
    {
        if (World.Places(GetType()) && !World.Places(system.GetType()) && !Order.Pins(system))
        {
            throw new InvalidOperationException($"{system} is a predicted rule, but the order of systems has no place for it.");
        }
    }

    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientSystem>() is not { } client)
        {
            UpdateMembers();
        }
        else if (client.ReadyForLocalSimulation && Entities.Singleton<HcNetClientTime>().lastValidatedTick > 0)
        {
            // Without a word from the server there is nothing to go on from.
            Predict();
        }
    }

    private void Predict()
    {
        PredictionTicksThisFrame = 0;
        while (Entities.Singleton<HcNetClientTime>() is var time && time.currentPredictionTick <= time.targetPredictionTick)
        {
            UpdateMembers();
            Entities.Singleton<HcNetClientTime>().currentPredictionTick++;
            PredictionTicksThisFrame++;
        }

        ref var clientTime = ref Entities.Singleton<HcNetClientTime>();
        clientTime.furthestPredictedTick = Math.Max(clientTime.furthestPredictedTick, clientTime.targetPredictionTick);
        if (clientTime.GetPredictedTicksAheadOfServer() < HcNetClientTime.MaxTicksAheadOfServerAllowed)
        {
            clientTime.targetPredictionTick++;
        }
    }
}
