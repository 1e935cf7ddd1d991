namespace Orvane.Core;

/// <summary>
/// An event as an object: it calls its listeners in the order in which they came. Changes made while it emits count from the
/// next emission on, so an emission calls exactly those who listened when it started.
/// </summary>
/// <typeparam name="T">The delegate type of the listeners.</typeparam>
public abstract class SignalBase<T>
    where T : Delegate
{
    private readonly List<Slot> slots = [];
    private readonly List<PendingAction> pendingActions = [];

    // A listener may emit the signal again; only the outermost emission applies the changes.
    private int emissions;

    private enum ActionType
    {
        Add,
        AddWeak,
        Remove,
        RemoveWeak,
        Reset,
        CleanNotAlive,
    }

    /// <summary>Adds a listener that the signal keeps alive. One added twice is called twice.</summary>
    public void AddListener(T listener) => Change(ActionType.Add, listener);

    /// <summary>
    /// Adds a listener that is forgotten as soon as its object is gone. The signal doesn't keep that object alive, so a lambda
    /// that captures something is lost at the next collection: nobody else holds it.
    /// </summary>
    public void AddWeakListener(T listener)
    {
        if (listener.Target is null)
        {
            throw new ArgumentException("Static Methods not supported. Use AddListener instead", nameof(listener));
        }

        Change(ActionType.AddWeak, listener);
    }

    public void RemoveListener(T listener) => Change(ActionType.Remove, listener);

    public void RemoveWeakListener(T listener) => Change(ActionType.RemoveWeak, listener);

    /// <summary>Forgets all listeners.</summary>
    public void Reset() => Change(ActionType.Reset, null);

    /// <summary>Starts an emission and gives the number of its slots. <see cref="EndEmission"/> must follow in any case.</summary>
    protected int BeginEmission()
    {
        emissions++;
        return slots.Count;
    }

    /// <summary>The listener in a slot; none when its object is gone.</summary>
    protected T? ListenerAt(int slot)
    {
        var listener = slots[slot].Listener;
        if (listener is null)
        {
            pendingActions.Add(new PendingAction(ActionType.CleanNotAlive, null));
        }

        return listener;
    }

    protected void EndEmission()
    {
        if (--emissions > 0 || pendingActions.Count == 0)
        {
            return;
        }

        foreach (var (type, listener) in pendingActions)
        {
            Apply(type, listener);
        }

        pendingActions.Clear();
    }

    private void Change(ActionType type, T? listener)
    {
        if (emissions > 0)
        {
            pendingActions.Add(new PendingAction(type, listener));
        }
        else
        {
            Apply(type, listener);
        }
    }

    private void Apply(ActionType type, T? listener)
    {
        switch (type)
        {
            case ActionType.Add:
                slots.Add(new Slot(listener, null));
                break;
            case ActionType.AddWeak:
                slots.Add(new Slot(null, new WeakDelegate<T>(listener!)));
                break;
            case ActionType.Remove:
                RemoveFirst(slots.FindIndex(slot => listener!.Equals(slot.Strong)));
                break;
            case ActionType.RemoveWeak:
                RemoveFirst(slots.FindIndex(slot => listener!.Equals(slot.Weak?.Listener)));
                break;
            case ActionType.Reset:
                slots.Clear();
                break;
            case ActionType.CleanNotAlive:
                slots.RemoveAll(static slot => slot.Listener is null);
                break;
        }
    }

    private void RemoveFirst(int index)
    {
        if (index >= 0)
        {
            slots.RemoveAt(index);
        }
    }

    /// <summary>Exactly one of the two is set.</summary>
    private readonly record struct Slot(T? Strong, WeakDelegate<T>? Weak)
    {
        public T? Listener => Strong ?? Weak?.Listener;
    }

    private readonly record struct PendingAction(ActionType Type, T? Listener);
}
