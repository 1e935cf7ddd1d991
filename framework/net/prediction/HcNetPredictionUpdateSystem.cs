using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>The base of every predicted rule.</summary>
public abstract class HcNetPredictionUpdateSystem(World world) : EntitySystem(world)
{
    private readonly HcNetClientSystem? client = world.Find<HcNetClientSystem>();

    /// <summary>Whether this world follows a server.</summary>
    public bool IsClient => client is not null;

    /// <summary>Whether this world decides: it is a server's, or it has no network.</summary>
    public bool IsAuthoritative => client is null;

    /// <summary>Where changes of the world's structure are recorded. They are made at the end of the predicted tick.</summary>
    protected HcNetEntityPredictionEndEcbs Barrier { get; private set; } = null!;

    /// <summary>The tick that is being computed.</summary>
    protected uint CurrentTick { get; private set; }

    protected float FixedDeltaTime { get; private set; }

    /// <summary>The player at this machine, or -1 where there is none of its own.</summary>
    protected int LocalPlayerId => client?.ClientNetworkId ?? -1;

    protected override void OnStartRunning() => Barrier = World.System<HcNetEntityPredictionEndEcbs>();

    protected sealed override void OnUpdate()
    {
        var time = Entities.Singleton<HcTime>();
        FixedDeltaTime = time.fixedDeltaTime;
        CurrentTick = time.simulationTick;
        var isNewTick = true;
        if (IsClient)
        {
            var clientTime = Entities.Singleton<HcNetClientTime>();
            CurrentTick = clientTime.currentPredictionTick;
            isNewTick = clientTime.IsNewTick;
        }

        OnPredictionUpdate(allowEcsStructuralChanges: isNewTick);
    }

    /// <summary>Computes one tick. It may run several times for the same tick, and must then come to the same result.</summary>
    /// <param name="allowEcsStructuralChanges">Whether entities may be created, destroyed or given other components now.</param>
    protected abstract void OnPredictionUpdate(bool allowEcsStructuralChanges);
}
