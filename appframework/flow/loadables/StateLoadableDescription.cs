using Zell.Engine.Content;

namespace Orvane.Flow;

/// <summary>What a state loads: its logic and whatever that lives in. Each running state has a copy of its own.</summary>
public abstract class StateLoadableDescription : DataAsset
{
    public enum AsyncLoadState
    {
        Unloaded,
        Error,
        LoadInProgress,
        Loaded,
    }

    public abstract AsyncLoadState State { get; }

    /// <summary>The logic that was loaded, if there is any.</summary>
    public abstract IStateLogic? Logic { get; }

    /// <summary>Begins to load; <see cref="State"/> tells when that is done.</summary>
    /// <param name="context">Says where loaded things go.</param>
    /// <param name="logicInterface">The state that loads.</param>
    /// <param name="loadResultCallback">Called when the load has ended.</param>
    /// <param name="withExisting">Something that is there already and is to be used instead.</param>
    public abstract AsyncLoadState Load(
        StateMachineContext context,
        IStateLogicInterface logicInterface,
        Action<AsyncLoadState, IStateLogic?>? loadResultCallback,
        object? withExisting);

    public abstract void Unload();

    /// <summary>The state became active.</summary>
    public virtual void Activate()
    {
    }

    /// <summary>The state is active no more.</summary>
    public virtual void Deactivate()
    {
    }

    public abstract override string ToString();
}
