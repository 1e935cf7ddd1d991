namespace Zell.Clankers.Rendering;

/// <summary>A behaviour that draws by itself into each camera's picture, before it is developed.</summary>
public interface IRenderObjectCallback
{
    void OnRenderObject(RenderCommands commands, FrameData frame);
}

/// <summary>Lets behaviours draw that do so on their own.</summary>
public sealed class InvokeOnRenderObjectCallbackPass(RenderEvent when) : RenderPass(when)
{
    public override void Execute(RenderCommands commands, FrameData frame)
    {
        var callbacks = frame.World.Callbacks;
        for (var i = 0; i < callbacks.Count; i++)
        {
            callbacks[i].OnRenderObject(commands, frame);
        }
    }
}
