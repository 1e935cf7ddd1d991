using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Ui;

/// <summary>Tells the display what happens to the watched vehicle, once a tick.</summary>
public sealed class UIPlayerDataProvider : PresentationObserverBehaviour
{
    private StunnedStatesTableSystem? stunnedStatesTableSystem;

    public GadgetEventDispatcher GadgetEventDispatcher { get; } = new();

    public StunnedStateEventDispatcher StunnedEventDispatcher { get; } = new();

    public HealthEventDispatcher HealthEventDispatcher { get; } = new();

    public RespawnEventDispatcher RespawnEventDispatcher { get; } = new();

    /// <summary>The kind of stun with that number; none for an unknown one.</summary>
    public StunnedStateConfiguration? FindStunnedStateConfig(int stunnedStateId) =>
        stunnedStatesTableSystem?.FindStunnedStateById(stunnedStateId);

    protected override bool CacheSystems(World simulationWorld) =>
        (stunnedStatesTableSystem ??= simulationWorld.Find<StunnedStatesTableSystem>()) is not null;

    protected override void OnUpdate(EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
    }

    protected override void OnSimulationTick(uint simulationTick, EntityManager entityManager, HcEntitySceneObject targetEntity)
    {
        var vehicle = targetEntity.entity;
        GadgetEventDispatcher.ProcessNextGadgetState(entityManager.Read<GadgetComponent>(vehicle));
        StunnedEventDispatcher.ProcessNextTargetState(entityManager.Read<StunnableComponent>(vehicle));
        HealthEventDispatcher.ProcessNextHealthState(entityManager.Read<HealthComponent>(vehicle));
        RespawnEventDispatcher.ProcessNextRespawnState(entityManager.Read<RespawnTimerComponent>(vehicle));
    }
}
