namespace Zell.Engine.Diagnostics;

/// <summary>How long the last frame took that was drawn; told by whoever draws, and 0 where nobody does.</summary>
public sealed class FrameTiming
{
    /// <summary>Milliseconds of the processor, without what it waited.</summary>
    public float CpuTime { get; private set; }

    /// <summary>Milliseconds of drawing: of the graphics card, or of the processor where that draws.</summary>
    public float GpuTime { get; private set; }

    /// <summary>Frames a second that the game aims for: those of the display if it waits for it; -1 for as many as there can be.</summary>
    public int TargetFrameRate { get; set; } = -1;

    /// <summary>For how many refreshes of the display a frame waits.</summary>
    public int VerticalSync { get; set; }

    public void Set(float cpuTime, float gpuTime) => (CpuTime, GpuTime) = (cpuTime, gpuTime);
}
