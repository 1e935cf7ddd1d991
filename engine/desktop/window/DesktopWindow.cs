using System.Diagnostics;
using SDL;
using Silk.NET.OpenGL;
using Zell.Engine.Loop;
using static SDL.SDL3;

namespace Zell.Engine.Desktop;

/// <summary>
/// The window of the program with its graphics. Without a display it is an invisible one that draws all the same, so that
/// tests and a build server see what a player would. It belongs to the thread that opened it.
/// </summary>
public sealed unsafe class DesktopWindow : IDisposable
{
    private const long UnseenFrame = 1_000_000_000 / 60;
    private const long HurriedFrame = 1_000_000_000 / 120;

    /// <summary>Dots to an inch on a screen that shows everything in its usual size.</summary>
    private const float StandardDpi = 96;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly bool isInvisible;
    private long dueAt;
    private Runtime? runtime;
    private DeviceFeed? feed;
    private bool hidesPointer;

    /// <exception cref="DisplayException">There can't be one on this machine.</exception>
    public DesktopWindow(WindowSettings settings)
    {
        if (!HasDisplay)
        {
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        }

        Require(SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO), "The display can't be opened.");
        AskForContext(settings);
        var scale = settings.FollowsScale ? FindScale(settings) : 1;
        window = SDL_CreateWindow(settings.Title, (int)(settings.Width * scale), (int)(settings.Height * scale),
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        Require(window != null, "No window can be opened.");
        context = SDL_GL_CreateContext(window);
        Require(context != null, "The graphics driver of this machine has no OpenGL 3.3. A newer one may help.");
        isInvisible = SDL_GetCurrentVideoDriver() == "offscreen";
        VerticalSync = settings.VerticalSync ? 1 : 0;
        Graphics = new GraphicsDevice(GL.GetApi(name => SDL_GL_GetProcAddress(name)), settings.ReportGraphicsErrors);
        ReadSize();
    }

    /// <summary>Whether somebody may see a window, or has asked for an invisible one.</summary>
    public static bool HasDisplay =>
        !OperatingSystem.IsLinux()
        || IsSet("DISPLAY") || IsSet("WAYLAND_DISPLAY") || IsSet("SDL_VIDEODRIVER") || IsSet("SDL_VIDEO_DRIVER");

    public GraphicsDevice Graphics { get; }

    /// <summary>Width of the picture in pixels; 0 while the window is minimised.</summary>
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Pixels to one of the desktop's units.</summary>
    public float PixelDensity { get; private set; } = 1;

    /// <summary>The player closed the window; the program decides what follows.</summary>
    public bool IsCloseRequested { get; private set; }

    /// <summary>Fills the screen. F11 changes it, as in other programs.</summary>
    public bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set => SDL_SetWindowFullscreen(window, value);
    }

    /// <summary>The mouse is hidden and held, and only its movement counts.</summary>
    public bool HoldsMouse
    {
        get => SDL_GetWindowRelativeMouseMode(window);
        set => SDL_SetWindowRelativeMouseMode(window, value);
    }

    /// <summary>Frames wait for so many refreshes of the display: 0 for none.</summary>
    public int VerticalSync
    {
        get;
        set
        {
            field = value;
            SDL_GL_SetSwapInterval(value);
            runtime?.Timing.VerticalSync = value;
        }
    }

    /// <summary>Frames a second, where they don't wait for the display; -1 for as many as there can be.</summary>
    public int TargetFrameRate
    {
        get;
        set
        {
            field = value;
            runtime?.Timing.TargetFrameRate = value;
        }
    } = -1;

    /// <summary>Frames wait less for each other than they should, as while a program starts: each does a bit of that work.</summary>
    public bool IsInHurry { get; set; }

    /// <summary>When the last frame was on the screen, as a stopwatch counts, before any waiting for the next.</summary>
    public long ShownAt { get; private set; }

    internal SDL_Window* Handle => window;

    /// <summary>What the system shows for the window in its lists.</summary>
    public void SetIcon(Picture icon)
    {
        fixed (byte* pixels = icon.Pixels)
        {
            var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)pixels, icon.Width * 4);
            if (surface != null)
            {
                SDL_SetWindowIcon(window, surface);
                SDL_DestroySurface(surface);
            }
        }
    }

    /// <summary>Tells the player something and waits until it is read, even if nothing can be drawn any more.</summary>
    public void Tell(string text)
    {
        if (!isInvisible)
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, SDL_GetWindowTitle(window), text, window);
        }
    }

    /// <summary>The same without a window, for whoever can't open one.</summary>
    public static void Tell(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    /// <summary>From now on the engine's devices are those of this window, read at the front of every frame.</summary>
    public void Connect(Runtime engine)
    {
        runtime = engine;
        feed = new DeviceFeed(this, engine.Devices);
        (engine.Timing.VerticalSync, engine.Timing.TargetFrameRate) = (VerticalSync, TargetFrameRate);
        engine.Device.ScreenDpi = StandardDpi * SDL_GetWindowDisplayScale(window);
        engine.Device.DescribeGraphics(Graphics.Name, Graphics.Version, Graphics.ShaderLevel);
        engine.Loop.InsertFirst(FramePhase.Initialisation, typeof(DesktopWindow), ReadEvents);
    }

    /// <summary>The engine goes on without a player in front of it.</summary>
    public void Disconnect()
    {
        runtime?.Loop.Remove(FramePhase.Initialisation, ReadEvents);
        feed?.Dispose();
        (runtime, feed) = (null, null);
    }

    /// <summary>Takes what happened since the last frame from the system, in its order.</summary>
    public void ReadEvents()
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            switch (happened.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    IsCloseRequested = true;
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when happened.key.scancode == SDL_Scancode.SDL_SCANCODE_F11:
                    IsFullScreen ^= !happened.key.repeat;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED
                    or SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SAFE_AREA_CHANGED:
                    ReadSize();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    runtime?.Scenes.ChangeFocus(happened.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                    break;
                case SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND or SDL_EventType.SDL_EVENT_WILL_ENTER_FOREGROUND:
                    runtime?.Scenes.ChangePause(happened.Type == SDL_EventType.SDL_EVENT_DID_ENTER_BACKGROUND);
                    break;
            }

            feed?.Read(happened);
        }

        if (runtime is not null && hidesPointer != runtime.Devices.Mouse.IsHidden)
        {
            hidesPointer = runtime.Devices.Mouse.IsHidden;
            _ = hidesPointer ? SDL_HideCursor() : SDL_ShowCursor();
        }

        if (runtime is not null && SDL_TextInputActive(window) != runtime.Devices.Keyboard.WantsText)
        {
            _ = runtime.Devices.Keyboard.WantsText ? SDL_StartTextInput(window) : SDL_StopTextInput(window);
        }
    }

    /// <summary>Shows what was drawn. What nobody can see takes its time too: 60 frames a second instead of the display's.</summary>
    public void Present()
    {
        SDL_GL_SwapWindow(window);
        Graphics.EndFrame();
        ShownAt = Stopwatch.GetTimestamp();
        var frame = VerticalSync == 0 ? TargetFrameRate > 0 ? 1_000_000_000L / TargetFrameRate : 0
            : isInvisible || Width == 0 ? UnseenFrame * VerticalSync : 0;
        frame = IsInHurry ? Math.Min(frame, HurriedFrame) : frame;
        if (frame > 0)
        {
            var now = (long)SDL_GetTicksNS();
            dueAt = FindDue(dueAt, frame, now);
            SDL_DelayPrecise((ulong)Math.Max(0, dueAt - now));
        }
    }

    public void Dispose()
    {
        Disconnect();
        Graphics.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>When a frame is due: one after the last, so that the rate holds on average. After a long one at most one frame is caught up.</summary>
    internal static long FindDue(long last, long frame, long now) => Math.Max(last + frame, now - frame);

    private static void AskForContext(WindowSettings settings)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, settings.ReportGraphicsErrors ? 1 : 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);   // the canvas clips with it
    }

    private static bool IsSet(string variable) => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(variable));

    /// <summary>
    /// Where the desktop's unit is a pixel, as on Windows, whoever wants to see everything larger needs more of them, as far as there
    /// is room.
    /// </summary>
    private static float FindScale(WindowSettings settings)
    {
        const float room = 0.9f;
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect free;
        return SDL_GetDisplayUsableBounds(screen, &free)
            ? Math.Max(1, Math.Min(SDL_GetDisplayContentScale(screen), room * Math.Min((float)free.w / settings.Width, (float)free.h / settings.Height)))
            : 1;
    }

    private void Require(bool succeeded, string failure)
    {
        if (!succeeded)
        {
            var details = SDL_GetError();
            SDL_DestroyWindow(window);
            throw new DisplayException($"{failure} ({details})");
        }
    }

    private void ReadSize()
    {
        int width, height;
        var hidden = (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height) = hidden ? (0, 0) : (width, height);
        PixelDensity = SDL_GetWindowPixelDensity(window);
        Graphics.SetScreenSize(Width, Height);
        feed?.Resize();
    }
}
