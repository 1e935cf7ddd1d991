using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>An object of the scene that all states of a machine find under a name.</summary>
[Authored]
public sealed class NamedDynamicData
{
    public string Name { get; set; } = "";

    public SceneObject? StateObject { get; set; }
}
