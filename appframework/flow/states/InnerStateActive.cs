/*
 * Runs a state that has been entered, until it is left. OnDirectiveReceived just queues signals
 * and the wish to exit; UpdateTransitions acts on them later, in a fixed order: signals in,
 * signals out, exit, children. Enter uses up the entry points that earlier statuses collected, and
 * Exit clears the queues, because this object serves the state again at its next entry.
 */
namespace Orvane.Flow;

public partial class State
{
    private sealed class InnerStateActive : InnerState
    {
        /// <summary>
        /// Signals that came in while the state was active already. Entry points are kept apart
        /// from them in the owner, as they outlast a change of status.
        /// </summary>
        private readonly List<int> pendingInSignals = [];

        public override StateStatus Status => StateStatus.Active;

        public override string ToString() => "Active";

        public override void Enter(State owner)
        {
            owner.loadable?.Activate();
            // Logic is entered once, through the first point, but signalled for each: points 2 and
            // 0 give Enter(2), Signal(2), Signal(0).
            for (var i = 0; i < owner.pendingInPoints.Count; i++)
            {
                if (i == 0)
                {
                    owner.Logic?.Enter(owner.pendingInPoints[i]);
                }

                owner.Logic?.Signal(owner.pendingInPoints[i], isEntry: true);
            }

            // A second loop, so that the logic has seen the entry points before signals go on
            // along the links.
            for (var i = 0; i < owner.pendingInPoints.Count; i++)
            {
                owner.SendInSignalViaPoint(owner.inLinks, owner.pendingInPoints[i]);
            }

            owner.pendingInPoints.Clear();
        }

        public override void Update(State owner)
        {
            owner.Logic?.Update();
            owner.UpdateChildren();
        }

        public override void UpdateTransitions(State owner)
        {
            // Counting by index also takes in signals that are added while the loop runs, where
            // foreach would throw.
            for (var i = 0; i < pendingInSignals.Count; i++)
            {
                owner.Logic?.Signal(pendingInSignals[i], isEntry: false);
                owner.SendInSignalViaPoint(owner.inLinks, pendingInSignals[i]);
            }

            pendingInSignals.Clear();
            for (var i = 0; i < owner.pendingSignals.Count; i++)
            {
                owner.SendOutSignalViaPoint(owner.outLinks, owner.pendingSignals[i]);
            }

            owner.pendingSignals.Clear();
            // The exit comes after the signals out, so that the signal of the exit point still
            // gets through. The point stays set until Exit has read it; until then, a new SignalIn
            // counts as another entry.
            if (owner.pendingExitPoint is not null)
            {
                owner.TellChildren(Directive.Exit, -1);
                // A state whose load is managed from outside stays loaded and becomes inactive;
                // others unload, by way of their children if they load those.
                owner.nextState = owner.loadExternallyManaged ? owner.innerStateInactive
                    : owner.LoadsChildren ? owner.innerStateUnloadChildren : owner.innerStateUnloaded;
            }

            owner.SettleChildren();
            // One pass can miss a child: if the last one enters the first, that one is found in
            // the next pass. The loop ends with a pass that settles nobody.
            while (SettleEnteredChildren(owner))
            {
            }
        }

        public override void Exit(State owner)
        {
            pendingInSignals.Clear();
            // A negative point means that the parent leaves, and the logic gets null for it; 0 and
            // above are passed as they are.
            owner.Logic?.Exit(owner.pendingExitPoint is >= 0 ? owner.pendingExitPoint : null);
            owner.loadable?.Deactivate();
            owner.pendingExitPoint = null;

            // What a child sent while the state was leaving already must not come out when it is entered again.
            owner.pendingSignals.Clear();
        }

        public override void OnDirectiveReceived(State owner, Directive directiveType, int portIndex)
        {
            switch (directiveType)
            {
                case Directive.SignalIn when owner.pendingExitPoint is not null:
                    // The state is entered again after it has left.
                    owner.AddEntryPoint(portIndex);
                    break;
                case Directive.SignalIn:
                    pendingInSignals.Add(portIndex);
                    break;
                case Directive.SignalOut when portIndex >= 0:
                    owner.pendingSignals.Add(portIndex);
                    break;
                case Directive.Exit when portIndex < 0:
                    // Its parent leaves, too: whoever was entered now, itself included, would be left behind.
                    owner.pendingExitPoint = portIndex;
                    owner.pendingSignals.Clear();
                    owner.pendingInPoints.Clear();
                    break;
                case Directive.Exit:
                    owner.pendingExitPoint = portIndex;
                    // Leaving through point 2 also sends signal 2 along the outer links, which is
                    // how a sibling can be entered.
                    owner.pendingSignals.Add(portIndex);
                    break;
            }
        }

        /// <summary>
        /// Settles the children that a sibling has entered meanwhile, so that a chain of them is done in one frame. False when
        /// there was none.
        /// </summary>
        private static bool SettleEnteredChildren(State owner)
        {
            var settled = false;
            for (var i = 0; i < owner.childStates.Count; i++)
            {
                var child = owner.childStates[i];
                // A child that keeps its entry points because it waits must not count as settled,
                // or the loop in UpdateTransitions would not end.
                if (child.pendingInPoints.Count > 0 && !child.WaitsForLoad)
                {
                    child.UpdateTransitions();
                    settled = true;
                }
            }

            return settled;
        }
    }
}
