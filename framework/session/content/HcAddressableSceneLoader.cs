using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Session;

/// <summary>Loads a scene beside those that are there, and unloads it again.</summary>
public sealed class HcAddressableSceneLoader : HcAddressableLoader<Scene>
{
    protected override LoadOperation<Scene> LoadAddressable(ContentAddress address) => Runtime.Current.Content.LoadScene(address);
}
