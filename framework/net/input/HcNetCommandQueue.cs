namespace Zell.Halcyon.Net;

/// <summary>Commands of one player that had no place in the input of their tick. They wait for a later one, in their order.</summary>
internal sealed class HcNetCommandQueue<T> where T : struct, IHcNetPlayerInput<T>
{
    private readonly List<T> waiting = [];

    /// <summary>Keeps the command of an input. Messages begin with the newest, so it may have to go before others.</summary>
    internal void Add(in T input)
    {
        if (!input.HasCommand || waiting.Count == HcNetPlayerInputUtility.MaxInputs)
        {
            return;
        }

        var place = waiting.Count;
        while (place > 0 && waiting[place - 1].Tick > input.Tick)
        {
            place--;
        }

        waiting.Insert(place, input);
    }

    /// <summary>Lets the oldest command ride in an input. A newer one of its own then waits.</summary>
    internal void GiveTo(ref T input)
    {
        if (waiting.Count > 0)
        {
            Add(input);
            input.TakeCommand(waiting[0]);
            waiting.RemoveAt(0);
        }
    }
}
