using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Shows a model on the stage as soon as it is loaded. Another one takes its place.</summary>
public abstract class MetaView : ViewBehaviour
{
    private LoadOperation<SceneObject>? handle;
    private Action? onLoaded;
    private bool visible = true;
    private SceneObject? hand;

    /// <summary>The copy that is shown.</summary>
    protected SceneObject? Instance { get; private set; }

    protected abstract string Kind { get; }

    /// <summary>Whether it is still empty, but not for long.</summary>
    public bool IsLoading => handle is { IsValid: true, IsDone: false };

    public void SetVisible(bool visible)
    {
        this.visible = visible;
        hand?.SetActive(visible);
    }

    /// <summary>A load that ends after the screen was left makes nothing any more.</summary>
    public void RemoveListener()
    {
        EngineLog.Info($"{Kind}MetaView RemoveListeners");
        EngineLog.Info($"{Kind}MetaView handle {(handle is { IsValid: true } ? "VALID" : "NOT VALID")}");
        StopWaiting();
    }

    protected void Show(LoadOperation<SceneObject> newHandle, Action? callback)
    {
        onLoaded = callback;
        if (handle == newHandle && Instance is { IsAlive: true })
        {
            onLoaded?.Invoke();
            return;
        }

        StopWaiting();
        handle = newHandle;
        if (newHandle.Status == LoadStatus.Succeeded)
        {
            OnLoaded(newHandle);
        }
        else
        {
            newHandle.Completed += OnLoaded;
        }
    }

    /// <summary>There is a new copy.</summary>
    protected virtual void OnShown(SceneObject instance) => Owner.GetInParents<StandsOnStage>()?.Measure();

    protected override void OnDestroy() => StopWaiting();

    private void StopWaiting()
    {
        if (handle is not null)
        {
            handle.Completed -= OnLoaded;
        }
    }

    private void OnLoaded(LoadOperation<SceneObject> loaded)
    {
        if (loaded.Status == LoadStatus.Failed)
        {
            EngineLog.Error($"{Kind} not loaded. {loaded.Error?.Message}");
            return;
        }

        hand?.Destroy();
        hand = new SceneObject("Hand", Owner);
        hand.Add<PutDown>();
        Instance = SceneObject.Instantiate(loaded.Result!, hand);
        hand.SetActive(visible);
        OnShown(Instance);
        onLoaded?.Invoke();
    }
}
