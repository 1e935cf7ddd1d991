using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>Brings <see cref="PlayerInputSystem"/> into the default world. The first one in a scene counts.</summary>
public sealed class PlayerInputSystemInitializer : Behaviour
{
    public ControlSchemeManagerBehaviour controlShemeManager = null!;

    protected override void OnAwake() => DefaultWorldSystems.Create<PlayerInputSystem>()?.Init(controlShemeManager);
}

/// <summary>Brings <see cref="MultiPlayerInputSystem"/> into the default world. The first one in a scene counts.</summary>
public sealed class MultiPlayerInputSystemInitializer : Behaviour
{
    public ControlSchemeManagerBehaviour[] controlShemeManager = [];

    protected override void OnAwake() => DefaultWorldSystems.Create<MultiPlayerInputSystem>()?.Init(controlShemeManager);
}

file static class DefaultWorldSystems
{
    /// <summary>The new system, or null when there is one already.</summary>
    public static T? Create<T>() where T : EntitySystem
    {
        var world = Runtime.Current.DefaultWorld;
        if (world.Find<T>() is not null)
        {
            return null;
        }

        var system = world.GetOrCreate<T>();
        world.GetOrCreate<SimulationGroup>().Add(system);
        return system;
    }
}
