/*
 * Brings a state's logic from a scene, which is either loaded through StateAssetLoader or already
 * there as an object handed in. Load takes one of these ways, and both end in Finish when they
 * succeed, which keeps the root and the logic and tells the caller. Activate and Deactivate then
 * switch the root on and off, and Unload lets go of it, even while a request is still running.
 */
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Logic that lives in a scene of its own. Its content is switched on only while the state is active.</summary>
public abstract class StateLoadableSceneBase : StateLoadableDescription
{
    private SceneObject? sceneRoot;
    private IStateLogic? createdLogic;
    private AsyncLoadState loadState;
    private Action<AsyncLoadState, IStateLogic?>? loadResultCallback;
    private SceneAssetRequest? request;
    /// <summary>
    /// Set only by a load of its own. With an existing object it stays null, so Activate changes no
    /// active scene and Unload enqueues nothing.
    /// </summary>
    private LoadOperation<Scene>? handle;

    /// <summary>Whether new objects go to this scene while the state is active.</summary>
    public bool SceneActiveOnEnter { get; set; }

    public override AsyncLoadState State => loadState;

    public override IStateLogic? Logic => createdLogic;

    public override AsyncLoadState Load(
        StateMachineContext context,
        IStateLogicInterface logicInterface,
        Action<AsyncLoadState, IStateLogic?>? loadResultCallback,
        object? withExisting)
    {
        this.loadResultCallback = loadResultCallback;
        if (withExisting is SceneObject existing)
        {
            // The first enabled logic counts; with none, the state still becomes Loaded, with a
            // null logic.
            Finish(existing, existing.GetAllInChildren<StateLogicBehaviour>().Find(logic => logic.Enabled));
        }
        else
        {
            loadState = AsyncLoadState.LoadInProgress;
            request = CreateLoadRequest();
            request.OnComplete += OnLoaded;
            StateAssetLoader.Instance().EnqueueRequest(request);
        }

        // The outcome comes through the callback, which for an existing object has run before this
        // returns.
        return AsyncLoadState.LoadInProgress;
    }

    public override void Unload()
    {
        if (request is not null)
        {
            // Unsubscribing first keeps a late completion from filling the fields again after the
            // unload.
            request.OnComplete -= OnLoaded;
            request.TombStone();
            request = null;
        }

        if (handle is not null)
        {
            StateAssetLoader.Instance().EnqueueRequest(new SceneAssetRequest(handle));
            handle = null;
        }

        sceneRoot = null;
        createdLogic = null;
        loadState = AsyncLoadState.Unloaded;
    }

    public override void Activate()
    {
        if (SceneActiveOnEnter && handle?.Result is { IsLoaded: true } scene)
        {
            Runtime.Current.Scenes.ActiveScene = scene;
        }

        sceneRoot.OrNull()?.SetActive(true);
    }

    public override void Deactivate() => sceneRoot.OrNull()?.SetActive(false);

    protected abstract SceneAssetRequest CreateLoadRequest();

    private void OnLoaded(AssetRequest completed)
    {
        request = null;
        if (completed.Status != AssetRequest.RequestStatus.Done)
        {
            loadState = AsyncLoadState.Error;
            loadResultCallback?.Invoke(loadState, null);
            return;
        }

        var loaded = (SceneAssetRequest)completed;
        handle = loaded.Handle;
        Finish(loaded.SceneRoot!, loaded.LoadedLogic);
    }

    private void Finish(SceneObject root, IStateLogic? logic)
    {
        // The fields are set before the callback runs, so a callback that reads State or Logic
        // finds the finished values.
        sceneRoot = root;
        createdLogic = logic;
        loadState = AsyncLoadState.Loaded;
        loadResultCallback?.Invoke(loadState, logic);
        loadResultCallback = null;
    }
}
