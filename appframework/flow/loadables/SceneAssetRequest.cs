/*
 * Loads or unloads one scene as a step in the loader's queue; the constructor used decides which.
 * Load keeps the handle and waits for Finish, which either releases an abandoned scene or has
 * Gather put its roots below one new object and look for the logic there. Results are set before
 * Complete, since listeners read them during that call. A later unload needs the handle of the
 * finished load, because releasing it is what removes the scene.
 */
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Loads a scene beside the others and gathers its content below one object, or unloads it.</summary>
public class SceneAssetRequest : AssetRequest
{
    private readonly ContentAddress sceneReference;

    public SceneAssetRequest(ContentAddress sceneReference)
    {
        Type = RequestType.Load;
        this.sceneReference = sceneReference;
    }

    public SceneAssetRequest(LoadOperation<Scene> handle)
    {
        Type = RequestType.Unload;
        Handle = handle;
    }

    /// <summary>Releasing it unloads the scene.</summary>
    public LoadOperation<Scene>? Handle { get; private set; }

    public Scene? Scene => Handle?.Result;

    /// <summary>What holds all other objects of the scene. It is switched off until the state becomes active.</summary>
    public SceneObject? SceneRoot { get; private set; }

    protected virtual string FailureText => "Failed to load scene";

    protected override void Load()
    {
        Handle = Runtime.Current.Content.LoadScene(sceneReference);
        Handle.Completed += Finish;
    }

    protected override void Unload() => Handle!.Release();

    private void Finish(LoadOperation<Scene> operation)
    {
        // Without this early end the loader would wait for this request and start no other.
        if (operation.Status == LoadStatus.Failed)
        {
            EngineLog.Error(FailureText);
            Complete(RequestStatus.Failed);
            return;
        }

        // An abandoned scene is released without being gathered, so SceneRoot and LoadedLogic stay
        // null although the status is Done.
        if (IsAbandoned)
        {
            operation.Release();
        }
        else
        {
            Gather(operation.Result!);
        }

        Complete(RequestStatus.Done);
    }

    private void Gather(Scene scene)
    {
        var scenes = Runtime.Current.Scenes;
        // A new object goes into the active scene, so the loaded one is made active just while the
        // root is created, and the previous one is put back right after.
        var activeScene = scenes.ActiveScene;
        scenes.ActiveScene = scene;
        SceneRoot = new SceneObject(scene.Name);
        scenes.ActiveScene = activeScene;
        // The root is itself among the scene's roots and must not become its own parent. The list
        // is a copy, because reparenting takes objects out of the roots during the loop.
        foreach (var root in scene.Roots.Where(root => root != SceneRoot).ToList())
        {
            root.Transform.SetParent(SceneRoot.Transform, keepWorldPose: false);
        }

        // The first enabled logic counts; a scene without one still loads, with null here.
        LoadedLogic = SceneRoot.GetAllInChildren<StateLogicBehaviour>().Find(logic => logic.Enabled);
        SceneRoot.SetActive(false);
    }
}

/// <inheritdoc/>
public sealed class AddressableSceneAssetRequest : SceneAssetRequest
{
    public AddressableSceneAssetRequest(ContentReference sceneReference)
        : base(sceneReference)
    {
    }

    public AddressableSceneAssetRequest(LoadOperation<Scene> handle)
        : base(handle)
    {
    }

    protected override string FailureText => "Failed to load addressable scene";
}
