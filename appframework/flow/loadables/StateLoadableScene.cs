/*
 * Names the scene to load and turns that name into the request that the base class enqueues.
 */
namespace Orvane.Flow;

/// <summary>A scene given by its name.</summary>
public sealed class StateLoadableScene : StateLoadableSceneBase
{
    public string SceneName { get; set; } = "";

    public override string ToString() => $"Loadable Scene '{(SceneName.Length == 0 ? "unknown" : SceneName)}'";

    protected override SceneAssetRequest CreateLoadRequest() => new(SceneName);
}
