using SkiaSharp;
using static SDL.SDL3;

namespace Zell.Engine.Desktop;

/// <summary>The flat layer over the 3D picture: the interface is drawn here, straight into the window.</summary>
public sealed class CanvasSurface : IDisposable
{
    private const uint Rgba8 = 0x8058;

    private readonly DesktopWindow window;
    private readonly GRGlInterface gl;
    private readonly GRContext context;
    private Rehearsal? rehearsal;
    private GRBackendRenderTarget? target;
    private SKSurface? surface;
    private int width;
    private int height;

    public CanvasSurface(DesktopWindow window)
    {
        this.window = window;
        // With a GLX context the loader answers "eglQueryString" with a stub that returns null, and Skia crashes on it.
        var usesEgl = SDL_EGL_GetCurrentDisplay() != 0;
        gl = GRGlInterface.CreateOpenGl(name => !usesEgl && name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        context = GRContext.CreateGl(gl) ?? throw new InvalidOperationException("The canvas can't draw with this graphics driver.");
        Painter = new SkiaPainter();
        rehearsal = new Rehearsal(context);
    }

    public SkiaPainter Painter { get; }

    /// <summary>Starts the layer of this frame. Its unit is a pixel of the window.</summary>
    public SkiaPainter Begin()
    {
        if (surface is null || width != window.Width || height != window.Height)
        {
            Resize();
        }

        window.Graphics.SetTarget(RenderTarget.Screen);
        context.ResetContext(GRBackendState.All);   // the 3D passes changed everything behind its back
        Painter.Begin(surface!.Canvas);
        return Painter;
    }

    public void End()
    {
        Painter.End();
        Rehearse();
        context.Flush();
        window.Graphics.ForgetState();
    }

    public void Dispose()
    {
        rehearsal?.Dispose();
        surface?.Dispose();
        target?.Dispose();
        Painter.Dispose();
        context.Dispose();
        gl.Dispose();
        window.Graphics.ForgetState();
    }

    private void Rehearse()
    {
        rehearsal?.Continue(Painter);
        if (rehearsal is { IsOver: true })
        {
            rehearsal.Dispose();
            rehearsal = null;
        }
    }

    private void Resize()
    {
        surface?.Dispose();
        target?.Dispose();
        (width, height) = (window.Width, window.Height);
        target = new GRBackendRenderTarget(Math.Max(1, width), Math.Max(1, height), 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException("The canvas can't draw into the window.");
    }
}
