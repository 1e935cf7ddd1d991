using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Loop;

namespace Zell.Clankers.App;

/// <summary>Draws each frame into the window: what the cameras see, and the interface over it.</summary>
internal sealed class GameScreen : IDisposable
{
    private readonly Runtime runtime;
    private readonly DesktopWindow window;
    private readonly RenderPipeline pipeline;
    private readonly CanvasSurface canvas;

    public GameScreen(Runtime runtime, DesktopWindow window)
    {
        (this.runtime, this.window) = (runtime, window);
        pipeline = new RenderPipeline(window.Graphics, PipelineSettings.For(window.Graphics));
        canvas = new CanvasSurface(window);
        runtime.Loop.InsertFirst(FramePhase.Render, typeof(GameScreen), Draw);
    }

    public void Dispose()
    {
        runtime.Loop.Remove(FramePhase.Render, Draw);
        canvas.Dispose();
        pipeline.Dispose();
    }

    private void Draw()
    {
        if (window.Width > 0)
        {
            pipeline.Render(window.Width, window.Height);
            runtime.Canvases.Paint(canvas.Begin());
            canvas.End();
        }
    }
}
