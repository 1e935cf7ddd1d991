using Zell.Clankers.Presentation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A part of the display that follows the watched vehicle.</summary>
public abstract class UIPlayerDataReceiver : Behaviour
{
    public UIPlayerDataProvider playerDataProvider = null!;

    protected virtual void RegisterGadgetCallbacks(GadgetEventDispatcher events)
    {
    }

    protected virtual void UnregisterGadgetCallbacks(GadgetEventDispatcher events)
    {
    }

    protected virtual void RegisterStunnedStateCallbacks(StunnedStateEventDispatcher events)
    {
    }

    protected virtual void UnregisterStunnedStateCallbacks(StunnedStateEventDispatcher events)
    {
    }

    protected virtual void RegisterHealthCallbacks(HealthEventDispatcher events)
    {
    }

    protected virtual void UnregisterHealthCallbacks(HealthEventDispatcher events)
    {
    }

    protected virtual void RegisterRespawnTimerCallbacks(RespawnEventDispatcher events)
    {
    }

    protected virtual void UnregisterRespawnTimerCallbacks(RespawnEventDispatcher events)
    {
    }

    protected override void OnAwake()
    {
        RegisterGadgetCallbacks(playerDataProvider.GadgetEventDispatcher);
        RegisterStunnedStateCallbacks(playerDataProvider.StunnedEventDispatcher);
        RegisterHealthCallbacks(playerDataProvider.HealthEventDispatcher);
        RegisterRespawnTimerCallbacks(playerDataProvider.RespawnEventDispatcher);
    }

    protected override void OnDestroy()
    {
        UnregisterGadgetCallbacks(playerDataProvider.GadgetEventDispatcher);
        UnregisterStunnedStateCallbacks(playerDataProvider.StunnedEventDispatcher);
        UnregisterHealthCallbacks(playerDataProvider.HealthEventDispatcher);
        UnregisterRespawnTimerCallbacks(playerDataProvider.RespawnEventDispatcher);
    }
}
