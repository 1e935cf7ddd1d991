using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Input;

/// <summary>Says which of several players at one machine drives the entity; they count from 0.</summary>
public struct LocalPlayerIdComponent : IComponent
{
    public int Value;
}

/// <summary>As <see cref="PlayerInputSystem"/>, for several players at one machine, each with controls of his own.</summary>
[UpdateIn<SimulationGroup>]
public sealed class MultiPlayerInputSystem(World world) : EntitySystem(world), IPlayerCommandQueue
{
    private readonly Query players = world.Query<PlayerInputComponent, LocalPlayerIdComponent>();
    private readonly HashSet<int> reportedPlayers = [];
    private IControlSchemeManager[] controlSchemeManagers = [];

    public void Init(IControlSchemeManager[] managers) => controlSchemeManagers = managers;

    /// <summary>Nobody gives commands here.</summary>
    public PlayerCommand GetNextPlayerCommand() => default;

    protected override void OnUpdate()
    {
        foreach (var player in players)
        {
            var id = player.Read<LocalPlayerIdComponent>().Value;
            if ((uint)id < (uint)controlSchemeManagers.Length)
            {
                player.Write<PlayerInputComponent>().input = controlSchemeManagers[id].CurrentControlScheme.SampleInput(this);
            }
            else if (reportedPlayers.Add(id))
            {
                EngineLog.Error($"Local player {id} has no controls.");
            }
        }
    }
}
