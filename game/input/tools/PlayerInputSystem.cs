using Zell.Engine.Entities;

namespace Zell.Clankers.Input;

/// <summary>Marks the entity that the player at this machine drives.</summary>
public struct LocalPlayerFlag : IComponent;

/// <summary>Lets the player drive entities outside a session, as tools do: in every frame they get what the controls say.</summary>
[UpdateIn<SimulationGroup>]
public sealed class PlayerInputSystem(World world) : EntitySystem(world), IPlayerCommandQueue
{
    private readonly Query players = world.Query<PlayerInputComponent, LocalPlayerFlag>();
    private IControlSchemeManager controlSchemeManager = null!;

    public void Init(IControlSchemeManager controlSchemeManagerInstance) => controlSchemeManager = controlSchemeManagerInstance;

    /// <summary>Nobody gives commands here.</summary>
    public PlayerCommand GetNextPlayerCommand() => default;

    protected override void OnUpdate()
    {
        var controlScheme = controlSchemeManager.CurrentControlScheme;
        foreach (var player in players)
        {
            player.Write<PlayerInputComponent>().input = controlScheme.SampleInput(this);
        }
    }
}
