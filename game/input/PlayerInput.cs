using Zell.Engine.Entities;

namespace Zell.Clankers.Input;

/// <summary>What a player wants in one tick.</summary>
public struct PlayerInput : IBufferElement
{
    public uint tick;

    /// <summary>From -1, full left, to 1, full right.</summary>
    public float Steering;

    /// <summary>From -1, full reverse, to 1, full forward.</summary>
    public float Throttle;

    public bool Brake;

    public bool Gadget;

    public bool IsReady;

    public PlayerInputActions Actions;

    public PlayerCommand Command;
}

/// <summary>On the entity of a player: the input of the tick that is being simulated.</summary>
public struct PlayerInputComponent : IComponent
{
    public PlayerInput input;
}
