using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>One step of a camera's frame.</summary>
public abstract class RenderPass(RenderEvent when)
{
    public RenderEvent Event { get; set; } = when;

    /// <summary>Where it draws. Unless it says so itself, that is where the camera's picture grows.</summary>
    internal TargetHandle? Colour { get; private set; }

    internal TargetHandle SecondColour { get; private set; }

    internal TargetHandle Depth { get; private set; }

    /// <summary>Chooses and makes targets, right before <see cref="Execute"/>.</summary>
    /// <param name="commands">Draws and sets.</param>
    /// <param name="description">The size and format of the camera's picture.</param>
    public virtual void Configure(RenderCommands commands, in TextureDescription description)
    {
    }

    public abstract void Execute(RenderCommands commands, FrameData frame);

    /// <summary>Lets go of what the pass made, after all passes of the camera have run.</summary>
    public virtual void FrameCleanup(RenderCommands commands)
    {
    }

    /// <summary>Makes the pass draw somewhere else than the camera; <see cref="TargetHandle.None"/> binds nothing.</summary>
    protected void ConfigureTarget(TargetHandle colour, TargetHandle depth = default, TargetHandle secondColour = default) =>
        (Colour, Depth, SecondColour) = (colour, depth, secondColour);
}
