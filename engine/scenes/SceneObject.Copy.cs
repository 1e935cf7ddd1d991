namespace Zell.Engine.Scenes;

public sealed partial class SceneObject
{
    /// <summary>
    /// Makes a copy of an object and everything below it. References inside the original point into the copy; hooks have run
    /// when the call returns, but for the start hook.
    /// </summary>
    /// <param name="original">A template, or any object.</param>
    /// <param name="parent">What the copy hangs below; without one it becomes a root of the active scene.</param>
    /// <param name="keepWorldPose">Whether the copy stands where the original stands, rather than in the same place relative to its parent.</param>
    public static SceneObject Instantiate(SceneObject original, SceneObject? parent = null, bool keepWorldPose = false)
    {
        var scene = parent is null ? Runtime.Current.Scenes.ActiveScene : parent.Scene;
        var copy = new ObjectCopier().CopyTree(original);
        copy.Place(original, parent, scene, keepWorldPose);
        return copy;
    }

    /// <summary>Makes a copy as a root of the given scene.</summary>
    public static SceneObject Instantiate(SceneObject original, Scene scene)
    {
        var copy = new ObjectCopier().CopyTree(original);
        copy.Place(original, null, scene, keepWorldPose: false);
        return copy;
    }

    private void Place(SceneObject original, SceneObject? parent, Scene? scene, bool keepWorldPose)
    {
        if (parent is not null)
        {
            Transform.Attach(parent.Transform);
        }
        else
        {
            scene?.AddRoot(this);
        }

        if (keepWorldPose)
        {
            Transform.SetPose(original.Transform.Position, original.Transform.Rotation);
        }

        SetScene(scene);
        UpdateActivity();
    }
}
