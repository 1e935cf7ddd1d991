using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>On the root of a visual template: the identity by which templates of entities name it.</summary>
public sealed class EntityToSceneObject : Behaviour
{
    public Hash128 PrefabGuid { get; set; }
}
