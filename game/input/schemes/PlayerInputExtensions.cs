namespace Zell.Clankers.Input;

public static class PlayerInputExtensions
{
    /// <summary>What the player wants now. Whoever owns the tick sets it, and whether the player is ready.</summary>
    /// <remarks>It takes the pending actions of the controls and a command out of the queue.</remarks>
    public static PlayerInput SampleInput(this IControlScheme controlScheme, IPlayerCommandQueue commandQueue) => new()
    {
        Steering = controlScheme.SteeringValue,
        Throttle = controlScheme.ThrottleValue,
        Brake = controlScheme.Brake,
        Gadget = controlScheme.Gadget,
        Actions = controlScheme.Actions,
        Command = commandQueue.GetNextPlayerCommand(),
    };

    /// <summary>Whether the player wants any of these actions.</summary>
    public static bool CheckActions(this in PlayerInput playerInput, PlayerInputActions actions) => (playerInput.Actions & actions) != 0;
}
