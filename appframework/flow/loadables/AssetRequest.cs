using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>Something to load or unload, in its turn.</summary>
public abstract class AssetRequest
{
    private bool tombStoned;

    /// <summary>The request has ended, well or badly.</summary>
    public event Action<AssetRequest>? OnComplete;

    public enum RequestStatus
    {
        Awaiting,
        InProgress,
        Done,
        Failed,
    }

    public enum RequestType
    {
        Load,
        Unload,
    }

    public RequestStatus Status { get; private set; }

    public RequestType Type { get; protected init; }

    /// <summary>The logic found in what was loaded.</summary>
    public IStateLogic? LoadedLogic { get; protected set; }

    /// <summary>Whether nobody wants the result any more. The request still runs in its turn and then undoes what it did.</summary>
    protected bool IsAbandoned => tombStoned;

    public void TombStone() => tombStoned = true;

    /// <summary>Begins the work. It may end in a later frame.</summary>
    public void DoRequest()
    {
        Status = RequestStatus.InProgress;
        try
        {
            if (Type == RequestType.Load)
            {
                Load();
                return;
            }

            Unload();
        }
        catch (Exception exception)
        {
            EngineLog.Error($"The content of a state can't be {(Type == RequestType.Load ? "loaded" : "unloaded")}.", exception);
            Complete(RequestStatus.Failed);
            return;
        }

        Complete(RequestStatus.Done);
    }

    protected abstract void Load();

    protected abstract void Unload();

    protected void Complete(RequestStatus status)
    {
        Status = status;
        OnComplete?.Invoke(this);
    }
}
