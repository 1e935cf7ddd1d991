using System.Text.Json.Serialization;
using Zell.Engine.Maths;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Input;

/// <summary>What a player wants in one tick.</summary>
public partial struct PlayerInput : IHcNetPlayerInput<PlayerInput>
{
    public uint tick;

    /// <summary>From -1, full left, to 1, full right.</summary>
    public float Steering;

    /// <summary>From -1, full reverse, to 1, full forward.</summary>
    public float Throttle;

    public bool Brake;

    /// <summary>Whether the gadget's trigger is held.</summary>
    public bool Gadget;

    /// <summary>Whether the player is ready to play.</summary>
    public bool IsReady;

    public PlayerInputActions Actions;

    public PlayerCommand Command;

    [JsonIgnore]
    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }

    public readonly bool HasCommand => Command.Id != PlayerCommandId.None;

    public void TakeCommand(in PlayerInput other) => Command = other.Command;

    public void CatchUp(in PlayerInput missed) => (Actions, Gadget) = (Actions | missed.Actions, Gadget || missed.Gadget);

    public void SetDefaultValues() => this = new PlayerInput { tick = tick };

    /// <summary>The player most likely drives on as before; what is done once is not done again.</summary>
    public void PredictFromPreviousSnapshot(in PlayerInput previous) => this = new PlayerInput
    {
        tick = tick,
        Steering = previous.Steering,
        Throttle = previous.Throttle,
        Brake = previous.Brake,
        IsReady = previous.IsReady,
    };

    public void Sanitise()
    {
        Steering = Scalar.Clamp(Steering, -1, 1);
        Throttle = Scalar.Clamp(Throttle, -1, 1);
    }
}
