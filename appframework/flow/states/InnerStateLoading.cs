/*
 * Covers the time in which a state loads, alone or together with its children. Both statuses start
 * the load in Enter, ask in Update whether it is done and then choose the inactive status, which
 * decides whether the state is entered or unloaded. Directives go to NoteWhileLoading, which
 * changes just the entry points and never stops the load.
 */
namespace Orvane.Flow;

public partial class State
{
    /// <summary>Who leaves a state before it is there must not meet it later. Who then comes back, does.</summary>
    private void NoteWhileLoading(Directive directive, int portIndex)
    {
        // SignalIn 1, Exit, SignalIn 2 leaves point 2 alone. Other directives are ignored here.
        if (directive == Directive.SignalIn)
        {
            AddEntryPoint(portIndex);
        }
        else if (directive == Directive.Exit)
        {
            pendingInPoints.Clear();
        }
    }

    private sealed class InnerStateLoading : InnerState
    {
        public override StateStatus Status => StateStatus.Loading;

        public override string ToString() => "Loading";

        public override void Enter(State owner)
        {
            if (owner.loadable is null)
            {
                owner.nextState = owner.innerStateInactive;
                return;
            }

            owner.Load();
            // Asks at once, so that a load that is finished already needn't wait for the next
            // update.
            Update(owner);
        }

        public override void Update(State owner)
        {
            if (owner.FinishLoading())
            {
                owner.nextState = owner.innerStateInactive;
            }
        }

        public override void OnDirectiveReceived(State owner, Directive directiveType, int portIndex) =>
            owner.NoteWhileLoading(directiveType, portIndex);
    }

    /// <summary>The state loads itself together with children that are to be ready when it is entered.</summary>
    private sealed class InnerStateLoadingChildren : InnerState
    {
        /// <summary>
        /// Remembers that the state's own load is done while children still load. Enter sets it
        /// anew, as the object is used for each load of the state.
        /// </summary>
        private bool loadedLoadable;

        public override StateStatus Status => StateStatus.Loading;

        public override string ToString() => "LoadingChildren";

        public override void Enter(State owner)
        {
            loadedLoadable = owner.loadable is null;
            if (!loadedLoadable)
            {
                owner.Load();
            }

            Update(owner);
        }

        public override void Update(State owner)
        {
            // Once the own load is done, FinishLoading is not called again.
            loadedLoadable = loadedLoadable || owner.FinishLoading();
            owner.UpdateChildren();
            if (loadedLoadable && owner.AreChildrenLoaded)
            {
                owner.nextState = owner.innerStateInactive;
            }
        }

        public override void OnDirectiveReceived(State owner, Directive directiveType, int portIndex) =>
            owner.NoteWhileLoading(directiveType, portIndex);
    }
}
