using System.Text.Json.Serialization;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Input;

/// <summary>On the entity of a player: the input of the tick that is being simulated.</summary>
public struct PlayerInputComponent : IHcNetPlayerInputComponent<PlayerInput>
{
    public PlayerInput input;

    [JsonIgnore]
    public PlayerInput Input
    {
        readonly get => input;
        set => input = value;
    }
}
