using System.Numerics;

namespace Zell.Engine.Scenes;

/// <summary>
/// Copies of templates, or of any object with everything below it. References inside the original point into the copy; all
/// hooks but the start hook have run when the call returns.
/// </summary>
public sealed partial class SceneObject
{
    /// <param name="original">What to copy.</param>
    /// <param name="parent">What the copy hangs below; without one it becomes a root of the active scene.</param>
    /// <param name="keepWorldPose">
    /// Whether the copy stands where the original stands, rather than in the same place below its parent.
    /// </param>
    public static SceneObject Instantiate(SceneObject original, SceneObject? parent = null, bool keepWorldPose = false)
    {
        var copy = CopyBelow(original, parent, out var scene);
        if (keepWorldPose)
        {
            copy.Transform.SetPose(original.Transform.Position, original.Transform.Rotation);
        }

        copy.Enter(scene);
        return copy;
    }

    public static SceneObject Instantiate(SceneObject original, Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        var copy = CopyBelow(original, parent, out var scene);
        copy.Transform.SetPose(position, rotation);
        copy.Enter(scene);
        return copy;
    }

    /// <summary>Makes a copy as a root of the given scene.</summary>
    public static SceneObject Instantiate(SceneObject original, Scene scene)
    {
        var copy = new ObjectCopier().CopyTree(original);
        copy.Enter(scene);
        return copy;
    }

    /// <summary>Brings what was built outside all scenes to life.</summary>
    internal void Enter(Scene? scene)
    {
        if (Parent is null)
        {
            scene?.AddRoot(this);
        }

        SetScene(scene);
        UpdateActivity();
    }

    private static SceneObject CopyBelow(SceneObject original, SceneObject? parent, out Scene? scene)
    {
        scene = parent is null ? Runtime.Current.Scenes.ActiveScene : parent.Scene;
        var copy = new ObjectCopier().CopyTree(original);
        copy.Transform.Attach(parent?.Transform);
        return copy;
    }
}
