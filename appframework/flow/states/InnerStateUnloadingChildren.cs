/*
 * Tells the children to unload and chooses the unloaded status in the same call, without waiting
 * for them to finish.
 */
namespace Orvane.Flow;

public partial class State
{
    private sealed class InnerStateUnloadingChildren : InnerState
    {
        public override StateStatus Status => StateStatus.Unloading;

        public override string ToString() => "UnloadingChildren";

        public override void Enter(State owner)
        {
            owner.TellChildren(Directive.Unload, 0);
            owner.nextState = owner.innerStateUnloaded;
        }
    }
}
