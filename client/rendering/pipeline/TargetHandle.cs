namespace Zell.Clankers.Rendering;

/// <summary>
/// A texture that is drawn into, known by the name under which shaders read it. What it stands for changes from frame to
/// frame; below 1 it stands for nothing.
/// </summary>
public readonly record struct TargetHandle(int Id)
{
    /// <summary>What the camera draws to in the end: its own texture, or the window.</summary>
    public static readonly TargetHandle CameraTarget = new(int.MaxValue);

    public static readonly TargetHandle None = new(-1);

    public TargetHandle(string name)
        : this(ShaderProperty.Of(name))
    {
    }

    public bool IsNone => Id < 1;

    public override string ToString() => IsNone ? "nothing" : this == CameraTarget ? "camera target" : ShaderProperty.NameOf(Id);
}
