namespace Orvane.Flow;

public partial class State
{
    /// <summary>
    /// What a state does in one of its statuses. Each state has one object per status for its whole life. What a status doesn't
    /// answer is ignored.
    /// </summary>
    private abstract class InnerState
    {
        /// <summary>What tools are told.</summary>
        public abstract StateStatus Status { get; }

        public virtual void Enter(State owner)
        {
        }

        /// <summary>Once a frame. Children that were left while they loaded end their loads, wherever their parent is by then.</summary>
        public virtual void Update(State owner) => owner.UpdateChildren();

        /// <summary>Acts on what is pending; may choose the next status.</summary>
        public virtual void UpdateTransitions(State owner) => owner.SettleChildren();

        public virtual void Exit(State owner)
        {
        }

        /// <summary>Notes what somebody wants; nothing more may happen here.</summary>
        public virtual void OnDirectiveReceived(State owner, Directive directiveType, int portIndex)
        {
        }

        /// <summary>The name of the status in logs.</summary>
        public abstract override string ToString();
    }
}
