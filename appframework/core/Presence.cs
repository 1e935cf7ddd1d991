using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>A destroyed part of a scene counts as absent, though a reference still holds it.</summary>
internal static class Presence
{
    public static bool IsPresent([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] object? value) => value switch
    {
        null => false,
        Behaviour behaviour => behaviour.IsAlive,
        SceneObject sceneObject => sceneObject.IsAlive,
        Transform transform => transform.Owner.IsAlive,
        _ => true,
    };
}
