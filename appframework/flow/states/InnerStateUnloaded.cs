/*
 * Clears what a state held while it was loaded and waits for a reason to load it again. Such a
 * reason is a SignalIn, a LoadRecursive, or an entry point that was noted while the state was
 * leaving, which Enter finds.
 */
namespace Orvane.Flow;

public partial class State
{
    private sealed class InnerStateUnloaded : InnerState
    {
        public override StateStatus Status => StateStatus.Unloaded;

        public override string ToString() => "Unloaded";

        public override void Enter(State owner)
        {
            owner.loadExternallyManaged = false;
            owner.dynamicData.Clear();
            // Logic is dropped together with the loadable; a state without one keeps its logic.
            if (owner.loadable is not null)
            {
                owner.Logic = null;
                owner.loadable.Unload();
            }

            // Somebody entered the state while it was leaving.
            if (owner.pendingInPoints.Count > 0)
            {
                owner.StartLoading();
            }
        }

        public override void UpdateTransitions(State owner)
        {
            // Children that are to load with this state come after it.
            if (owner.nextState is null)
            {
                owner.SettleChildren();
            }
        }

        public override void OnDirectiveReceived(State owner, Directive directiveType, int portIndex)
        {
            switch (directiveType)
            {
                case Directive.Exit:
                    // A load that was asked for still goes on; without entry points, the inactive
                    // status then decides what becomes of it.
                    owner.pendingInPoints.Clear();
                    break;
                case Directive.LoadRecursive:
                    owner.loadExternallyManaged = true;
                    owner.StartLoading();
                    break;
                case Directive.SignalIn:
                    owner.AddEntryPoint(portIndex);
                    // After LoadRecursive the load has been asked for already, so the point is
                    // just noted.
                    if (!owner.loadExternallyManaged)
                    {
                        owner.StartLoading();
                    }

                    break;
            }
        }
    }
}
