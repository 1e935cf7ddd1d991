using Zell.Clankers.Input;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>What the driver of a vehicle does in this tick.</summary>
public struct VehicleControl : IComponent
{
    /// <summary>From -1, full left, to 1, full right.</summary>
    public float Steering;

    /// <summary>From -1, full reverse, to 1, full forward.</summary>
    public float Throttle;

    public bool Brake;
    public PlayerInputActions Actions;
    public bool Gadget;

    /// <summary>Whether any of the actions is asked for.</summary>
    public readonly bool CheckActions(PlayerInputActions actions) => (Actions & actions) != 0;
}
