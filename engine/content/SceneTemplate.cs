using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

/// <summary>A scene as its file has it: its roots hang below one template object, so that they may refer to each other.</summary>
internal sealed class SceneTemplate(string name, SceneObject roots) : IDisposable
{
    public Scene Open(SceneManager scenes)
    {
        var scene = scenes.Create(name);
        var copies = new ObjectCopier().CopyTree(roots).Transform.Children.ToList();
        copies.ForEach(copy => copy.Attach(null));
        copies.ForEach(copy => copy.Owner.Enter(scene));
        return scene;
    }

    public void Dispose() => roots.Destroy();
}
