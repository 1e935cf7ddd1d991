using System.Numerics;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

public enum ProjectorMode
{
    /// <summary>Dark where the texture is dark.</summary>
    Shadow = 0,

    /// <summary>Bright where the texture is bright.</summary>
    Light = 1,
}

/// <summary>Casts a texture onto all things in front of it. Only one does so at a time.</summary>
public sealed class ClankersProjector : Behaviour
{
    private bool projectionMatrixDirty = true;
    private Matrix4x4 projectionMatrix;
    private float near = 0.1f;
    private float far = 100;
    private float degrees = 60;
    private float width = 1;
    private bool isFlat;
    private float height = 10;

    public float NearClipPlane
    {
        get => near;
        set => Change(ref near, value);
    }

    public float FarClipPlane
    {
        get => far;
        set => Change(ref far, value);
    }

    /// <summary>Its height, in degrees.</summary>
    public float FieldOfView
    {
        get => degrees;
        set => Change(ref degrees, value);
    }

    /// <summary>Width to height.</summary>
    public float AspectRatio
    {
        get => width;
        set => Change(ref width, value);
    }

    /// <summary>The picture is as large far away as it is near.</summary>
    public bool Orthographic
    {
        get => isFlat;
        set => Change(ref isFlat, value);
    }

    /// <summary>The whole height of such a picture.</summary>
    public float OrthographicSize
    {
        get => height;
        set => Change(ref height, value);
    }

    public ProjectorMode ProjectionMode { get; set; }

    /// <summary>The key of a texture in the content.</summary>
    public string CookieTexture { get; set; } = "";

    public Vector4 ProjectorColor { get; set; } = Vector4.One;

    /// <summary>Only the weather: see <see cref="PipelineSettings.CloudShadows"/>.</summary>
    public bool IsCloud { get; set; }

    public Vector3 ProjectionForward => Transform.Forward;

    /// <summary>From the world to the picture, -1 to 1 in each direction.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            if (projectionMatrixDirty)
            {
                projectionMatrixDirty = false;
                projectionMatrix = isFlat
                    ? ViewProjection.Flat(height * width, height, near, far)
                    : ViewProjection.Perspective(degrees * (MathF.PI / 180), width, near, far);
            }

            return ViewProjection.Look(Transform.Position, Transform.Forward, Transform.Up) * projectionMatrix;
        }
    }

    protected override void OnEnable() => ProjectorManager.instance.RegisterProjector(this);

    protected override void OnDisable() => ProjectorManager.instance.UnregisterProjector(this);

    private void Change<T>(ref T field, T value) => (field, projectionMatrixDirty) = (value, true);
}

/// <summary>Knows the one projector that is at work.</summary>
public sealed class ProjectorManager
{
    private static readonly ConditionalWeakTable<Runtime, ProjectorManager> Managers = [];

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static ProjectorManager instance => Managers.GetValue(Runtime.Current, _ => new ProjectorManager());

    public ClankersProjector? RegisteredProjector { get; private set; }

    public bool HasProjector => RegisteredProjector is not null;

    public void RegisterProjector(ClankersProjector projector)
    {
        if (RegisteredProjector is { } other && other != projector)
        {
            EngineLog.Warning(
                $"Only one projector can be enabled in a scene. Disabling {other.Owner.Name} to enable {projector.Owner.Name}");
            other.Enabled = false;
        }

        RegisteredProjector = projector;
    }

    public void UnregisterProjector(ClankersProjector projector)
    {
        if (RegisteredProjector != projector)
        {
            EngineLog.Warning($"Trying to disable projector {projector.Owner.Name} but it is not registered");
            return;
        }

        RegisteredProjector = null;
    }
}
