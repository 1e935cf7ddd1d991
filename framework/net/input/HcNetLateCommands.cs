namespace Zell.Halcyon.Net;

/// <summary>
/// The commands of one player whose inputs came too late for their ticks. How somebody steered then is of no use any more, but what
/// he asked for, he shall get: once, although inputs are sent again and again.
/// </summary>
internal sealed class HcNetLateCommands<T> where T : struct, IHcNetPlayerInput<T>
{
    private readonly List<T> waiting = [];
    private readonly Queue<uint> taken = [];

    /// <summary>Keeps the command of an input that has never been applied.</summary>
    internal void Add(in T input)
    {
        if (!input.HasCommand || taken.Contains(input.Tick))
        {
            return;
        }

        taken.Enqueue(input.Tick);
        if (taken.Count > HcNetPlayerInputUtility.MaxInputs)
        {
            taken.Dequeue();
        }

        Queue(input);
    }

    /// <summary>Lets the oldest command ride in the input that is applied now. A newer one of its own then waits.</summary>
    internal void GiveTo(ref T input)
    {
        if (waiting.Count == 0)
        {
            return;
        }

        if (input.HasCommand)
        {
            Queue(input);
        }

        input.TakeCommand(waiting[0]);
        waiting.RemoveAt(0);
    }

    /// <summary>Messages begin with the newest input, but commands keep their order.</summary>
    private void Queue(in T input)
    {
        var place = waiting.Count;
        while (place > 0 && waiting[place - 1].Tick > input.Tick)
        {
            place--;
        }

        waiting.Insert(place, input);
    }
}
