/*
 * Holds a loaded state between its load and its entry, and decides where it goes next. Enter looks
 * at the entry points collected during the load, while later directives choose the next status or
 * take that choice back. The points stay in the owner, where the active status uses them up.
 */
namespace Orvane.Flow;

public partial class State
{
    /// <summary>Loaded, and waiting to be entered.</summary>
    private sealed class InnerStateInactive : InnerState
    {
        public override StateStatus Status => StateStatus.Inactive;

        public override string ToString() => "Inactive";

        public override void Enter(State owner)
        {
            // With neither an entry point nor an outside manager the state unloads again; with a
            // manager it stays here until a directive comes.
            if (owner.pendingInPoints.Count > 0)
            {
                owner.nextState = owner.innerStateActive;
            }
            else if (!owner.loadExternallyManaged)
            {
                // It was left while it loaded, and nobody keeps it for later.
                owner.nextState = owner.LoadsChildren ? owner.innerStateUnloadChildren : owner.innerStateUnloaded;
            }
        }

        public override void OnDirectiveReceived(State owner, Directive directiveType, int portIndex)
        {
            switch (directiveType)
            {
                case Directive.SignalIn:
                    owner.AddEntryPoint(portIndex);
                    owner.nextState = owner.innerStateActive;
                    break;
                case Directive.Exit when owner.nextState == owner.innerStateActive:
                    // The parent leaves before the state has come up.
                    owner.pendingInPoints.Clear();
                    owner.nextState = null;
                    break;
                case Directive.Unload:
                    owner.nextState = owner.innerStateUnloaded;
                    if (owner.loadExternallyManaged)
                    {
                        // This way leads past the status that unloads children, so they are told
                        // here.
                        owner.TellChildren(Directive.Unload, 0);
                    }

                    break;
            }
        }
    }
}
