using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Decides for each camera which passes draw it, and runs them in the order of their events.</summary>
public abstract class PipelineRenderer(RendererData data) : IDisposable
{
    private readonly List<RenderPass> queue = [];
    private TargetHandle colour = TargetHandle.CameraTarget;
    private TargetHandle depth = TargetHandle.CameraTarget;
    private bool isCleared;

    public RendererData Data { get; } = data;

    /// <summary>The passes of this frame so far.</summary>
    public IReadOnlyList<RenderPass> Queue => queue;

    internal int BuiltFromVersion { get; } = data.Version;

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Chooses the targets of a camera and queues its passes.</summary>
    public abstract void Setup(RenderCommands commands, FrameData frame);

    public virtual void SetupLights(RenderCommands commands, FrameData frame)
    {
    }

    public virtual void SetupCullingParameters(CullingParameters culling, FrameData frame)
    {
    }

    /// <summary>After the last camera of a stack.</summary>
    public virtual void Finish(RenderCommands commands)
    {
    }

    /// <summary>Nothing may be queued too: it is dropped.</summary>
    public void EnqueuePass(RenderPass? pass) => queue.Add(pass!);

    internal void Execute(RenderCommands commands, FrameData frame)
    {
        SortQueue();
        isCleared = frame.Camera.IsOverlay;
        for (var i = 0; i < queue.Count; i++)
        {
            var pass = queue[i];
            pass.Configure(commands, frame.Description);
            SetTarget(commands, frame, pass);
            pass.Execute(commands, frame);
        }

        for (var i = 0; i < queue.Count; i++)
        {
            queue[i].FrameCleanup(commands);
        }

        queue.Clear();
    }

    /// <summary>Where passes draw that don't say otherwise.</summary>
    protected void ConfigureCameraTarget(TargetHandle colourTarget, TargetHandle depthTarget) =>
        (colour, depth) = (colourTarget, depthTarget);

    /// <summary>Lets the features add their passes.</summary>
    protected void AddFeaturePasses(FrameData frame)
    {
        for (var i = 0; i < Data.Features.Count; i++)
        {
            if (Data.Features[i].IsActive)
            {
                Data.Features[i].AddPasses(this, frame);
            }
        }

        for (var i = queue.Count - 1; i >= 0; i--)
        {
            if (queue[i] is null)
            {
                queue.RemoveAt(i);
            }
        }
    }

    protected bool HasPassAt(RenderEvent when)
    {
        foreach (var pass in queue)
        {
            if (pass.Event == when)
            {
                return true;
            }
        }

        return false;
    }

    private void SetTarget(RenderCommands commands, FrameData frame, RenderPass pass)
    {
        if (pass.Colour is { } own)
        {
            if (!own.IsNone)
            {
                commands.SetTarget(own, pass.Depth, pass.SecondColour);
                Clear(commands, frame, own);
            }

            return;
        }

        commands.SetTarget(colour, depth);
        if (colour == TargetHandle.CameraTarget)
        {
            var (x, y, width, height) = frame.PixelRect;
            commands.SetViewport(x, y, width, height);
        }

        Clear(commands, frame, colour);
    }

    /// <summary>The first pass that draws into the camera's picture finds the background.</summary>
    private void Clear(RenderCommands commands, FrameData frame, TargetHandle target)
    {
        if (isCleared || target != colour)
        {
            return;
        }

        isCleared = true;
        var background = frame.Camera.Background;
        Vector4? with = background == CameraBackground.Colour ? frame.Camera.BackgroundColour : null;
        if (colour == TargetHandle.CameraTarget && !frame.Camera.HasDefaultViewport)
        {
            var (x, y, width, height) = frame.PixelRect;
            commands.Device.SetScissor(x, y, width, height);
            commands.Clear(with, depth: true);
            commands.Device.EndScissor();
            return;
        }

        commands.Clear(with, depth: background != CameraBackground.Nothing || colour != TargetHandle.CameraTarget);
    }

    /// <summary>By insertion: it keeps the order of equal events, and makes no garbage.</summary>
    private void SortQueue()
    {
        for (var i = 1; i < queue.Count; i++)
        {
            var pass = queue[i];
            var at = i;
            for (; at > 0 && queue[at - 1].Event > pass.Event; at--)
            {
                queue[at] = queue[at - 1];
            }

            queue[at] = pass;
        }
    }
}
