using System.Diagnostics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;

namespace Zell.Clankers.Quality;

/// <summary>Starts the profiles for whatever draws, and tells them how long frames take.</summary>
public sealed class GraphicsQuality : IDisposable
{
    private readonly Runtime runtime;
    private readonly DesktopWindow window;
    private readonly ProfileManager manager;
    private readonly ProfileManagerCommands commands;
    private long began;
    private long drawn;

    /// <param name="runtime">The engine.</param>
    /// <param name="window">Where the picture is.</param>
    /// <param name="pipeline">What draws it.</param>
    /// <param name="wanted">The name of a profile for this run; else the machine's own.</param>
    /// <param name="adjusts">Whether slow frames lower the quality. Not for pictures and measurements.</param>
    public GraphicsQuality(Runtime runtime, DesktopWindow window, RenderPipeline pipeline, string? wanted, bool adjusts)
    {
        (this.runtime, this.window, manager) = (runtime, window, ProfileManager.instance);
        var configuration = runtime.Content.Load<ProfileManagerConfiguration>("data/quality/clankers").Now();
        manager.Init(
            configuration, new EngineQualitySettings(pipeline, adjusts ? window : null), new DeviceSystemInfo(runtime.Device),
            adjusts ? runtime.DataFolder : null);
        commands = new ProfileManagerCommands(manager);
        manager.SetProfileFromConfiguration();
        if (wanted is not null)
        {
            Force(configuration, wanted);
        }

        runtime.Loop.InsertFirst(FramePhase.Initialisation, typeof(GraphicsQuality), Begin);
    }

    public void Dispose()
    {
        runtime.Loop.Remove(FramePhase.Initialisation, Begin);
        commands.Dispose();
    }

    /// <summary>The frame is made; from now on it is drawn.</summary>
    public void BeginDrawing() => drawn = Stopwatch.GetTimestamp();

    private void Force(ProfileManagerConfiguration configuration, string name)
    {
        if (configuration.GetProfileByName(name) is { } profile)
        {
            manager.profileInUse = profile;
        }
        else
        {
            var all = string.Join(", ", configuration.profiles.Select(known => known.Name));
            EngineLog.Error($"There is no quality profile '{name}', so it is {manager.profileInUse?.Name}. There are {all}.");
        }
    }

    private void Begin()
    {
        // Where the processor draws, all of that counts as the graphics card's time, so that a simpler picture helps.
        if (drawn > began && window.ShownAt > drawn)
        {
            var gpu = window.Graphics.IsSoftware
                ? (float)Stopwatch.GetElapsedTime(drawn, window.ShownAt).TotalMilliseconds
                : window.Graphics.DrawingTime;
            runtime.Timing.Set((float)Stopwatch.GetElapsedTime(began, drawn).TotalMilliseconds, gpu);
            manager.Update(runtime.Timing.CpuTime, runtime.Timing.GpuTime);
        }

        began = Stopwatch.GetTimestamp();
    }
}
