using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using static Zell.Clankers.Presentation.EffectController;

namespace Zell.Clankers.Presentation;

/// <summary>Shows on a vehicle how it is stunned, so that everybody can tell from afar.</summary>
public sealed class StunnedTargetVisuals : Behaviour
{
    /// <summary>What the effects hang below.</summary>
    public Transform? effectsParent;

    private readonly EffectSpawnController effectSpawnController = new();
    private StunnedStateLogicToVisualsCollection? stunnedLogicToViewTable;
    private StunnedStateVisualsConfiguration? currentStunnedStateVisuals;
    private int lastStunnedStateId;

    [Inject]
    public void DoInject(StunnedStateLogicToVisualsCollection table) => stunnedLogicToViewTable = table;

    public void OnStartStunnedState(int currentStunnedStateId)
    {
        if (Enabled && stunnedLogicToViewTable is not null)
        {
            CacheStunnedState(currentStunnedStateId);
            Spawn(currentStunnedStateVisuals?.GetOnStartEffectData());
            ShowStun(currentStunnedStateId);
        }
    }

    /// <summary>What is seen as long as the stun lasts.</summary>
    public void ShowStun(int currentStunnedStateId)
    {
        if (Enabled && stunnedLogicToViewTable is not null)
        {
            CacheStunnedState(currentStunnedStateId);
            Spawn(currentStunnedStateVisuals?.GetOnUpdateEffectData(), currentStunnedStateId);
        }
    }

    public void OnEndStunnedState(int currentStunnedStateId)
    {
        if (Enabled && stunnedLogicToViewTable is not null)
        {
            CacheStunnedState(currentStunnedStateId);
            StopEffectsForStunnedStateId(currentStunnedStateId);
            Spawn(currentStunnedStateVisuals?.GetOnEndEffectData());
        }
    }

    public void UpdateStunnedState(int currentStunnedStateId, float timeRemainingStunned)
    {
    }

    public void StopEffectsForStunnedStateId(int currentStunnedStateId) => effectSpawnController.StopBookmarkedEffects(currentStunnedStateId);

    protected override void OnAwake()
    {
        if (ContextRoot.FindContainer(ContextId.GamePlay) is { } container && container.ContainsBindingFor<StunnedStateLogicToVisualsCollection>())
        {
            container.Inject(this);
        }
    }

    /// <summary>Vehicles in menus are never stunned: nobody there has a table for them.</summary>
    protected override void OnStart()
    {
        if (stunnedLogicToViewTable is not null)
        {
            return;
        }

        Enabled = false;
        if (Owner.GetInParents<ParkedVehicle>() is null)
        {
            EngineLog.Warning($"stunnedLogicToViewTable not found for StunnedTargetVisuals : {Owner.Name}");
        }
    }

    protected override void OnUpdate() => effectSpawnController.UpdateEffects(Runtime.Current.Time.DeltaTime);

    private void CacheStunnedState(int id)
    {
        if (id != lastStunnedStateId)
        {
            (lastStunnedStateId, currentStunnedStateVisuals) = (id, stunnedLogicToViewTable!.GetVisualsForConfigId(id));
        }
    }

    private void Spawn(StunnedStateVisualEffectData? effect, int? bookmark = null)
    {
        if (effect?.effectPrefab is null)
        {
            return;
        }

        effectSpawnController.SpawnEffect(
            effect.effectPrefab, effectsParent, AttachToParentOptions.ResetTransform, effect.positionOffset, effect.RotationOffset, effect.delay, effect.duration);
        if (bookmark is { } id)
        {
            effectSpawnController.SetBookmarkToLatestSpawnedEffect(id);
        }
    }
}
