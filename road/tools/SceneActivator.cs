using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Makes its scene the one in which new objects appear.</summary>
public sealed class SceneActivator : Behaviour
{
    protected override void OnStart() => Runtime.Current.Scenes.ActiveScene = Owner.Scene!;
}
