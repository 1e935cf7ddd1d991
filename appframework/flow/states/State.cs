using Zell.Engine;

namespace Orvane.Flow;

/// <summary>
/// A screen or a phase of the program: a node in a tree. It loads its content, is entered and left through numbered ports, and
/// while it is active its logic and its children live.
/// </summary>
/// <remarks>
/// Directives from others only note what is wanted. <see cref="UpdateTransitions"/> acts on it, once a frame for the whole tree;
/// the files named after the statuses say how.
/// </remarks>
public partial class State : IInspectableState, IStateLogicInterface
{
    private readonly InnerState innerStateUnloaded = new InnerStateUnloaded();
    private readonly InnerState innerStateLoading = new InnerStateLoading();
    private readonly InnerState innerStateLoadChildren = new InnerStateLoadingChildren();
    private readonly InnerState innerStateUnloadChildren = new InnerStateUnloadingChildren();
    private readonly InnerState innerStateInactive = new InnerStateInactive();
    private readonly InnerState innerStateActive = new InnerStateActive();

    /// <summary>The input ports through which the state is to be entered, each once, in the order of the first signals.</summary>
    private readonly List<int> pendingInPoints = [];
    private readonly List<int> pendingSignals = [];
    private readonly List<State> childStates = [];
    private readonly StateLoadableDescription? loadable;
    private readonly bool loadOnParentEnter;
    private readonly StateMachineContext context;
    private readonly State? parent;

    private InnerState currentState;
    private InnerState? nextState;

    /// <summary>The parent loaded this state, so it stays loaded when it exits.</summary>
    private bool loadExternallyManaged;

    /// <summary>The output port by which the state leaves; -1 for leaving without one.</summary>
    private int? pendingExitPoint;
    private Request? directiveRequest;

    public State(
        string name,
        int numInputs,
        int numOutputs,
        bool loadOnParentEnter,
        StateLoadableDescription? loadable,
        StateMachineContext context,
        State? parent)
    {
        Name = name;
        NumInputs = numInputs;
        NumOutputs = numOutputs;
        this.loadOnParentEnter = loadOnParentEnter;
        this.loadable = loadable;
        this.context = context;
        this.parent = parent;
        currentState = innerStateUnloaded;
    }

    /// <summary>What one state asks of another, or of itself.</summary>
    public enum Directive
    {
        /// <summary>Load, and stay loaded until told otherwise.</summary>
        LoadRecursive,
        Unload,

        /// <summary>Be entered, or get a signal, through an input port.</summary>
        SignalIn,

        /// <summary>Send a signal through an output port and stay.</summary>
        SignalOut,

        /// <summary>Leave through an output port, or, by -1, through none.</summary>
        Exit,
    }

    /// <summary>Differs for each state of each run.</summary>
    public string Guid { get; } = System.Guid.NewGuid().ToString();

    public string Name { get; }

    public int NumInputs { get; }

    public int NumOutputs { get; }

    /// <summary>The graph that the state was built from.</summary>
    public StateDescription? SourceDescription { get; }

    /// <summary>The identity of its place in the parent's graph.</summary>
    public string? InnerStateId { get; }

    public StateStatus CurrentStatus => currentState.Status;

    public bool IsLoaded => currentState == innerStateInactive || currentState == innerStateActive;

    /// <summary>Whether loading ends in the call that begins it.</summary>
    public bool IsAtomicallyLoadable => loadable is null or StateLoadableClass;

    /// <summary>Whether everything that is to be loaded together with the parent is loaded.</summary>
    public bool IsRecursivelyLoaded => !loadOnParentEnter || (IsLoaded && AreChildrenLoaded);

    internal IReadOnlyList<State> Children => childStates;

    /// <summary>What the loadable brought; its calls can't break the machine.</summary>
    internal AttachedLogic? Logic { get; private protected set; }

    private bool AreChildrenLoaded
    {
        get
        {
            for (var i = 0; i < childStates.Count; i++)
            {
                if (!childStates[i].IsRecursivelyLoaded)
                {
                    return false;
                }
            }

            return true;
        }
    }

    private bool WaitsForLoad =>
        currentState == innerStateLoadChildren || (currentState == innerStateLoading && !IsAtomicallyLoadable);

    private bool LoadsChildren
    {
        get
        {
            for (var i = 0; i < childStates.Count; i++)
            {
                if (childStates[i].loadOnParentEnter)
                {
                    return true;
                }
            }

            return false;
        }
    }

    public void AddChild(State childState) => childStates.Add(childState);

    public override string ToString() => Name;

    /// <summary>Carries out everything that is pending for this state and those below it.</summary>
    public void UpdateTransitions()
    {
        do
        {
            currentState.UpdateTransitions(this);
            if (nextState is not null)
            {
                MoveOn(nextState);
                currentState.UpdateTransitions(this);
            }
        }
        while (nextState is not null || pendingExitPoint is not null);
    }

    /// <summary>Updates the logic of the active states and the loads of the others, then does what the logic has asked for.</summary>
    public void Update()
    {
        currentState.Update(this);
        ProcessDirectiveRequest();
    }

    public void ProcessDirectiveRequest()
    {
        if (directiveRequest is { } request)
        {
            directiveRequest = null;
            IssueStateDirective(request.Directive, request.PortIndex);
        }
    }

    public void IssueStateDirective(Directive signal, int portIndex)
    {
        if (context.Log is { } log)
        {
            var time = Runtime.Current.Time;
            log.AddLogEventDirective(new LogEventDirective(
                Name, Guid, (float)time.RealTimeSinceStart, time.FrameCount, signal, portIndex, GetPointNameFromSignal(signal, portIndex)));
        }

        currentState.OnDirectiveReceived(this, signal, portIndex);
    }

    private void MoveOn(InnerState next)
    {
        currentState.Exit(this);
        if (context.Log is { } log)
        {
            var time = Runtime.Current.Time;
            log.AddLogEventTransition(new LogEventTransition(
                Name, Guid, (float)time.RealTimeSinceStart, time.FrameCount, currentState.ToString(), next.ToString()));
        }

        currentState = next;
        nextState = null;
        currentState.Enter(this);
    }

    private void AddEntryPoint(int portIndex)
    {
        if (!pendingInPoints.Contains(portIndex))
        {
            pendingInPoints.Add(portIndex);
        }
    }

    /// <summary>Begins to load, and has the children load that are to come along.</summary>
    private void StartLoading()
    {
        for (var i = 0; i < childStates.Count; i++)
        {
            if (childStates[i].loadOnParentEnter)
            {
                childStates[i].IssueStateDirective(Directive.LoadRecursive, 0);
            }
        }

        nextState = LoadsChildren ? innerStateLoadChildren : innerStateLoading;
    }

    private void Load() => loadable!.Load(context, this, null, loadableExistingData);

    /// <summary>Takes the logic over when the loadable has it. After a load that failed the state goes on without logic.</summary>
    private bool FinishLoading()
    {
        switch (loadable!.State)
        {
            case StateLoadableDescription.AsyncLoadState.Error:
                return true;
            case StateLoadableDescription.AsyncLoadState.Loaded:
                Logic = loadable.Logic is { } logic ? new AttachedLogic(logic, this) : null;
                Logic?.Attach(stateConfig);
                return true;
            default:
                return false;
        }
    }

    private void TellChildren(Directive directive, int portIndex)
    {
        for (var i = 0; i < childStates.Count; i++)
        {
            childStates[i].IssueStateDirective(directive, portIndex);
        }
    }

    private void SettleChildren()
    {
        for (var i = 0; i < childStates.Count; i++)
        {
            childStates[i].UpdateTransitions();
        }
    }

    private void UpdateChildren()
    {
        for (var i = 0; i < childStates.Count; i++)
        {
            childStates[i].Update();
        }
    }

    /// <summary>A directive that the state's own logic has asked for.</summary>
    private readonly record struct Request(Directive Directive, int PortIndex);
}
