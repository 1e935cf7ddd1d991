using System.Numerics;
using Zell.Engine.Desktop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>What a camera finds where it draws nothing.</summary>
public enum CameraBackground
{
    Sky,
    Colour,

    /// <summary>Whatever was there before.</summary>
    Nothing,
}

public enum AntiAliasing
{
    None,

    /// <summary>Fast and a little soft.</summary>
    Fast,

    /// <summary>Finds edges by their shape.</summary>
    Shapes,
}

public enum AntiAliasingQuality
{
    Low,
    Medium,
    High,
}

/// <summary>
/// Draws what is in front of it, along its forward axis. A base camera may have others stacked on top, which draw over its
/// picture before it is developed.
/// </summary>
public sealed class Camera : Behaviour
{
    public const string MainTag = "MainCamera";

    private Matrix4x4 history;
    private int historyFrame = -1;

    /// <summary>Height of the picture in degrees.</summary>
    public float FieldOfView { get; set; } = 58;

    /// <summary>Without perspective, and so many metres high; 0 is with perspective.</summary>
    public float FlatHeight { get; set; }

    public float Near { get; set; } = 0.25f;

    public float Far { get; set; } = 900;

    /// <summary>Cameras draw in this order.</summary>
    public int Order { get; set; }

    /// <summary>The layers that it sees.</summary>
    public int LayerMask { get; set; } = Layers.All;

    /// <summary>The layers whose volumes it feels.</summary>
    public int VolumeLayerMask { get; set; } = Layers.All;

    public CameraBackground Background { get; set; }

    public Vector4 BackgroundColour { get; set; } = new(0, 0, 0, 1);

    /// <summary>Draws on top of another camera that has it in its <see cref="Stack"/>, and not on its own.</summary>
    public bool IsOverlay { get; set; }

    public List<Camera> Stack { get; set; } = [];

    /// <summary>Left, bottom, width and height of its part of the picture, 0 to 1.</summary>
    public Vector4 Viewport { get; set; } = FullViewport;

    public bool PostProcessing { get; set; } = true;

    /// <summary>Shaders can read the picture so far, with the clear things in it, as "_CameraOpaqueTexture".</summary>
    public bool RequiresOpaqueTexture { get; set; }

    public AntiAliasing AntiAliasing { get; set; }

    public AntiAliasingQuality AntiAliasingQuality { get; set; } = AntiAliasingQuality.High;

    /// <summary>What the picture is about, if it is about something.</summary>
    public Vector3? Subject { get; set; }

    /// <summary>From 0, solid, to 1: how far what stands in the sight of the subject gives way, so that one looks through it.</summary>
    public float Clearing { get; set; }

    public bool StopsNaN { get; set; }

    public bool Dithers { get; set; }

    /// <summary>Which of the pipeline's renderers draws it.</summary>
    public int Renderer { get; set; }

    /// <summary>Where the picture goes instead of the window.</summary>
    public Texture? Target { get; private set; }

    /// <summary>Called with the colours of each frame while they are still light, for pictures and recordings.</summary>
    public IList<Action<TargetHandle, RenderCommands>> CaptureActions { get; } = [];

    internal static Vector4 FullViewport => new(0, 0, 1, 1);

    internal bool HasDefaultViewport => Viewport == FullViewport;

    public void DrawTo(Texture? target) => Target = target;

    /// <summary>The next picture has nothing to do with the one before: a cut.</summary>
    public void ResetHistory() => historyFrame = -1;

    /// <summary>The matrix of the frame before, if there was one; the new one takes its place.</summary>
    internal Matrix4x4 TakeHistory(in Matrix4x4 worldToClip, int frame)
    {
        var before = historyFrame == frame - 1 ? history : worldToClip;
        (history, historyFrame) = (worldToClip, frame);
        return before;
    }

    /// <summary>From world to camera: right +x, up +y, forward -z.</summary>
    public Matrix4x4 View
    {
        get
        {
            var rotation = Transform.Rotation;
            var position = Transform.Position;
            return ViewProjection.Look(position, Vector3.Transform(Vector3.UnitZ, rotation), Vector3.Transform(Vector3.UnitY, rotation));
        }
    }

    /// <summary>From camera to the edges of the picture, -1 to 1 in each direction.</summary>
    public Matrix4x4 Projection(float aspect) => FlatHeight > 0
        ? ViewProjection.Flat(FlatHeight * aspect, FlatHeight, Near, Far)
        : ViewProjection.Perspective(FieldOfView * (MathF.PI / 180), aspect, Near, Far);

    /// <summary>A point of the world in the picture: 0 to 1 from its lower left corner, and how far in front of the camera.</summary>
    public Vector3 ToPicture(Vector3 point, float aspect)
    {
        var at = Vector4.Transform(point, View * Projection(aspect));
        var ahead = Vector3.Dot(point - Transform.Position, Transform.Forward);
        return new Vector3((at.X / at.W * 0.5f) + 0.5f, (at.Y / at.W * 0.5f) + 0.5f, ahead);
    }

    /// <summary>The other way: the point of the world that is there in the picture, so far in front of the camera.</summary>
    public Vector3 FromPicture(Vector3 picture, float aspect)
    {
        var halfHeight = FlatHeight > 0 ? FlatHeight / 2 : picture.Z * MathF.Tan(FieldOfView * (MathF.PI / 360));
        var (right, up) = (((picture.X * 2) - 1) * halfHeight * aspect, ((picture.Y * 2) - 1) * halfHeight);
        return Transform.Position + (Transform.Right * right) + (Transform.Up * up) + (Transform.Forward * picture.Z);
    }

    protected override void OnEnable() => RenderWorld.Current.Add(this);

    protected override void OnDisable() => RenderWorld.Current.Remove(this);
}
