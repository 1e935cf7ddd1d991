using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>What a camera's passes know of it. The same object serves camera after camera.</summary>
public sealed class FrameData
{
    public RenderWorld World { get; internal set; } = null!;

    public PipelineSettings Settings { get; internal set; } = null!;

    public Camera Camera { get; internal set; } = null!;

    /// <summary>Its picture is the finished one, or goes to the next camera of the stack.</summary>
    public bool IsLastOfStack { get; internal set; }

    /// <summary>Post-processing is on for any camera of the stack.</summary>
    public bool AnyPostProcessing { get; internal set; }

    public bool PostProcessing { get; internal set; }

    /// <summary>Size, samples and format of the picture while it is being made.</summary>
    public TextureDescription Description { get; internal set; }

    /// <summary>The camera's part of the window or of its texture, in pixels: left, bottom, width, height.</summary>
    public (int X, int Y, int Width, int Height) PixelRect { get; internal set; }

    public Matrix4x4 View { get; internal set; }

    public Matrix4x4 Projection { get; internal set; }

    public Matrix4x4 WorldToClip { get; internal set; }

    public Vector3 Position { get; internal set; }

    public Vector3 Forward { get; internal set; }

    public VolumeStack Volumes { get; } = new();

    public LightData Lights { get; } = new();

    public CullingParameters Culling { get; } = new();

    public CullingResults Seen { get; } = new();

    public float Aspect => PixelRect.Width / (float)Math.Max(1, PixelRect.Height);
}
