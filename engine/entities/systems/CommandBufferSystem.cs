namespace Zell.Engine.Entities;

/// <summary>A barrier: the point at which the changes recorded by earlier systems are made.</summary>
[UpdateAlways]
public class CommandBufferSystem(World world) : EntitySystem(world)
{
    public Commands Commands { get; } = new(world.Entities);

    protected override void OnUpdate() => Commands.Playback();
}
