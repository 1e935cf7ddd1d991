using System.Diagnostics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>How long each named part of a frame took. Measuring waits for the graphics card, so it is off unless asked for.</summary>
public sealed class FrameProfile
{
    private readonly List<(string Name, double Milliseconds)> parts = [];

    public bool IsOn { get; set; }

    /// <summary>The parts of the last frame, in the order in which they were first entered.</summary>
    public IReadOnlyList<(string Name, double Milliseconds)> Parts => parts;

    internal ProfileScope Measure(string name, GraphicsDevice device)
    {
        if (!IsOn)
        {
            return default;
        }

        device.Finish();
        return new ProfileScope(this, name, device, Stopwatch.GetTimestamp());
    }

    internal void Clear() => parts.Clear();

    internal void Add(string name, double milliseconds)
    {
        var at = parts.FindIndex(part => part.Name == name);
        if (at < 0)
        {
            parts.Add((name, milliseconds));
        }
        else
        {
            parts[at] = (name, parts[at].Milliseconds + milliseconds);
        }
    }
}

/// <summary>Ends a part of the profile.</summary>
public readonly struct ProfileScope : IDisposable
{
    private readonly FrameProfile? profile;
    private readonly GraphicsDevice device;
    private readonly string name;
    private readonly long started;

    internal ProfileScope(FrameProfile profile, string name, GraphicsDevice device, long started) =>
        (this.profile, this.name, this.device, this.started) = (profile, name, device, started);

    public void Dispose()
    {
        if (profile is not null)
        {
            device.Finish();
            profile.Add(name, Stopwatch.GetElapsedTime(started).TotalMilliseconds);
        }
    }
}
