/*
 * Keeps behaviours sorted by the order in their hooks and calls one hook on them per run. Join
 * only queues; Run seats the queue, makes the calls, then drops those that stopped running. A bit
 * in Seats marks a behaviour as queued or seated, so it is never entered twice.
 */
namespace Zell.Engine.Scenes;

/// <summary>
/// The behaviours that get one of the frame hooks, in their order. Who joins while the hook runs, or hasn't started yet, gets it from the
/// next run on.
/// </summary>
internal sealed class BehaviourList(int seat, string name, Action<Behaviour> hook)
{
    private readonly int seat = 1 << seat;
    private readonly List<Behaviour> members = [];
    private readonly List<Behaviour> newcomers = [];
    private Predicate<Behaviour>? leaves;

    public void Join(Behaviour behaviour)
    {
        if ((behaviour.Seats & seat) == 0)
        {
            behaviour.Seats |= seat;
            newcomers.Add(behaviour);
        }
    }

    public void Run()
    {
        SeatNewcomers();
        var someLeft = false;
        // Hooks may join or stop behaviours meanwhile, but members keeps its length until the loop
        // ends, so no index shifts.
        for (var i = 0; i < members.Count; i++)
        {
            var behaviour = members[i];
            if (!behaviour.IsRunning)
            {
                someLeft = true;
            }
            else if (behaviour is { IsAlive: true, HasStarted: true })
            {
                behaviour.Call(hook, name);
            }
        }

        if (someLeft)
        {
            members.RemoveAll(leaves ??= Leaves);
        }
    }

    private void SeatNewcomers()
    {
        foreach (var behaviour in newcomers)
        {
            var place = members.Count;
            // Equal orders stay in joining order: among 0, 0, 5 a newcomer of 0 goes to index 2.
            while (place > 0 && members[place - 1].Hooks.Order > behaviour.Hooks.Order)
            {
                place--;
            }

            members.Insert(place, behaviour);
        }

        newcomers.Clear();
    }

    /// <summary>
    /// Asks again, since a later hook may have switched the behaviour back on; it then keeps its
    /// seat.
    /// </summary>
    private bool Leaves(Behaviour behaviour)
    {
        if (behaviour.IsRunning)
        {
            return false;
        }

        behaviour.Seats &= ~seat;
        return true;
    }
}
