namespace Orvane.Flow;

/// <summary>The top of a machine. It holds the top graph's state and tells when that is done.</summary>
public sealed class StateRoot : State
{
    private readonly StateRootLogic rootLogic;

    /// <param name="context">What the machine's states share.</param>
    /// <param name="logic">Hears what the root hears, if somebody wants to.</param>
    public StateRoot(StateMachineContext context, IStateLogic? logic)
        : base("Root", 1, 1, false, null, context, null)
    {
        rootLogic = new StateRootLogic(logic);
        Logic = new AttachedLogic(rootLogic, this);
        rootLogic.StateAttached(this);
    }

    public void Begin() => IssueStateDirective(Directive.SignalIn, 0);

    public void End() => IssueStateDirective(Directive.Exit, -1);

    public bool HasFinished() => rootLogic.Finished;

    public void SetNamedDynamicData(string key, object? value) => SetDynamicData(key, value, lookInParent: true);

    public void SetTypedDynamicData(Type type, object? value) => SetDynamicData(type, value, lookInParent: true);

    private sealed class StateRootLogic(IStateLogic? customLogic) : IStateLogic
    {
        public bool Finished { get; private set; }

        public void StateAttached(IStateLogicInterface owner) => customLogic?.StateAttached(owner);

        public void StateEnter(int inPortIndex)
        {
            Finished = false;
            customLogic?.StateEnter(inPortIndex);
        }

        public void StateSignalReceived(int inPortIndex, bool isEntry) => customLogic?.StateSignalReceived(inPortIndex, isEntry);

        public void StateUpdate() => customLogic?.StateUpdate();

        public void StateExit(int? exitPoint)
        {
            try
            {
                customLogic?.StateExit(exitPoint);
            }
            finally
            {
                Finished = true;
            }
        }
    }
}
