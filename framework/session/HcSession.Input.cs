/*
 * Connects input samplers to players. Each call finds the player's entity by its seat and passes
 * it to the input system of the simulation world, which holds the samplers; nothing is stored
 * here.
 */
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Where the players' input comes from.</summary>
public sealed partial class HcSession
{
    private HcPlayerInputSystem InputSystem => SimulationWorld.System<HcPlayerInputSystem>();

    public void RegisterPlayerInputSampler<T>(IHcPlayer player, IHcPlayerInputSampler<T> sampler) where T : struct, IComponent
    {
        // Adding needs a running session, while the removals below are also allowed during
        // disposal.
        RequireRunning();
        InputSystem.SetInputSampler(RequirePlayerEntity(player), sampler);
    }

    public void UnregisterPlayerInputSampler<T>(IHcPlayer player) where T : struct, IComponent
    {
        RequireRunningOrDisposing();
        InputSystem.RemoveInputSampler<T>(RequirePlayerEntity(player));
    }

    public void UnregisterAllInputSamplersForPlayer(IHcPlayer player)
    {
        RequireRunningOrDisposing();
        InputSystem.RemoveAllInputSamplers(RequirePlayerEntity(player));
    }

    /// <summary>
    /// Turns the null entity of a player without a seat into an exception, so these calls fail once
    /// the player is destroyed.
    /// </summary>
    private Entity RequirePlayerEntity(IHcPlayer player)
    {
        var entity = GetPlayerEntity(player);
        return entity.IsNull ? throw new InvalidOperationException("Unable to find player entity!") : entity;
    }
}
