namespace Zell.Engine.Scenes;

/// <summary>A destroyed object counts as absent, though a reference still holds it: <c>target.OrNull()?.Transform</c>.</summary>
public static class SceneExtensions
{
    public static SceneObject? OrNull(this SceneObject? sceneObject) => sceneObject is { IsAlive: true } ? sceneObject : null;

    public static T? OrNull<T>(this T? behaviour)
        where T : Behaviour => behaviour is { IsAlive: true } ? behaviour : null;

    public static Transform? OrNull(this Transform? transform) => transform is { Owner.IsAlive: true } ? transform : null;
}
