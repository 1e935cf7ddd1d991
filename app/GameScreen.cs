using Zell.Clankers.Presentation;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;
using Zell.Performance.PerformanceModule;

namespace Zell.Clankers.App;

/// <summary>Draws each frame into the window: what the cameras see, and the interface over it.</summary>
internal sealed class GameScreen : IDisposable
{
    private readonly Runtime runtime;
    private readonly DesktopWindow window;
    private readonly RenderPipeline pipeline;
    private readonly CanvasSurface canvas;
    private readonly GraphicsQuality quality;
    private readonly QualityPanel panel;

    /// <param name="runtime">The engine.</param>
    /// <param name="window">The window.</param>
    /// <param name="profile">How good the picture is in this run; else the game chooses.</param>
    /// <param name="adjusts">Whether slow frames make it simpler.</param>
    public GameScreen(Runtime runtime, DesktopWindow window, string? profile, bool adjusts)
    {
        (this.runtime, this.window) = (runtime, window);
        pipeline = new RenderPipeline(window.Graphics, new PipelineSettings());
        quality = new GraphicsQuality(runtime, window, pipeline, profile, adjusts);
        panel = new QualityPanel(runtime);
        var menu = new SceneObject("Developer menu");
        menu.MoveTo(runtime.Scenes.Lasting);
        menu.Add<DeveloperMenu>();
        menu.Add<PerformanceMonitor>();
        menu.Add<BotMinds>();
        menu.Add<GeometryViewSelector>();
        canvas = new CanvasSurface(window);
        runtime.Loop.InsertFirst(FramePhase.Render, typeof(GameScreen), Draw);
    }

    public void Dispose()
    {
        runtime.Loop.Remove(FramePhase.Render, Draw);
        panel.Dispose();
        quality.Dispose();
        canvas.Dispose();
        pipeline.Dispose();
    }

    private void Draw()
    {
        if (window.Width > 0)
        {
            quality.BeginDrawing();
            window.Graphics.BeginTiming();
            pipeline.Render(window.Width, window.Height);
            window.Graphics.EndTiming();
            runtime.Canvases.Paint(canvas.Begin());
            canvas.End();
        }
    }
}
