using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Logic that lives on an instance of a template. The instance is switched on only while the state is active.</summary>
public abstract class StateLoadablePrefabBase : StateLoadableDescription
{
    private IStateLogic? createdLogic;
    private AsyncLoadState loadState;
    private Action<AsyncLoadState, IStateLogic?>? loadResultCallback;
    private bool isAdopted;

    public override AsyncLoadState State => loadState;

    public override IStateLogic? Logic => createdLogic;

    protected SceneObject? CreatedObject { get; private set; }

    public override AsyncLoadState Load(
        StateMachineContext context,
        IStateLogicInterface logicInterface,
        Action<AsyncLoadState, IStateLogic?>? loadResultCallback,
        object? withExisting)
    {
        this.loadResultCallback = loadResultCallback;
        isAdopted = withExisting is SceneObject;
        if (withExisting is SceneObject existing)
        {
            Finish(existing);
        }
        else
        {
            loadState = AsyncLoadState.LoadInProgress;
            Instantiate(context.LoadedRoot?.Owner);
        }

        return loadState;
    }

    public override void Unload()
    {
        // What was there before stays there, and after a failed load there is nothing.
        if (!isAdopted && loadState != AsyncLoadState.Error)
        {
            Remove(CreatedObject);
        }

        CreatedObject = null;
        createdLogic = null;
        loadState = AsyncLoadState.Unloaded;
    }

    public override void Activate() => CreatedObject.OrNull()?.SetActive(true);

    public override void Deactivate() => CreatedObject.OrNull()?.SetActive(false);

    /// <summary>Makes the instance and calls <see cref="FinishInstance"/>, now or later.</summary>
    protected abstract void Instantiate(SceneObject? sceneRoot);

    /// <summary>Ends the instance; none if it was not there yet.</summary>
    protected abstract void Remove(SceneObject? createdObject);

    protected void FinishInstance(SceneObject instance)
    {
        Finish(instance);
        instance.SetActive(false);
    }

    protected void Fail()
    {
        loadState = AsyncLoadState.Error;
        loadResultCallback?.Invoke(loadState, null);
    }

    private void Finish(SceneObject instance)
    {
        CreatedObject = instance;
        createdLogic = instance.Get<IStateLogic>();
        loadState = AsyncLoadState.Loaded;
        loadResultCallback?.Invoke(loadState, createdLogic);
    }
}
