using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// On a client: sees to it that the server gets each command once, however many messages are lost and however long a frame takes.
/// Every message repeats a command until the server has heard of one that was sent later.
/// </summary>
internal sealed class HcNetSentCommands<T> where T : struct, IHcNetPlayerInput<T>
{
    /// <summary>They must fit into one message, beside the latest inputs.</summary>
    private const int MaxUnconfirmed = 16;

    /// <summary>Whose line or server was dead for longer no longer wants what he tried meanwhile.</summary>
    private const uint MaxWaitMs = 400;

    private readonly HcNetCommandQueue<T> waiting = new();
    private readonly List<(T Input, uint SentAt)> unconfirmed = [];

    /// <summary>What the player did in steps whose tick had been sent before.</summary>
    private T missed;

    /// <summary>When there was last a step with a tick of its own.</summary>
    private uint wentOnAt;

    /// <summary>The inputs whose commands may not have arrived, the oldest first.</summary>
    internal IReadOnlyList<(T Input, uint SentAt)> Unconfirmed => unconfirmed;

    /// <summary>Forgets the commands that have arrived.</summary>
    /// <param name="heardAt">When the latest message was sent that the server is known to have; 0 for none.</param>
    internal void Confirm(uint heardAt)
    {
        while (heardAt != 0 && unconfirmed.Count > 0 && unchecked((int)(heardAt - unconfirmed[0].SentAt)) > 0)
        {
            unconfirmed.RemoveAt(0);
        }
    }

    /// <summary>Decides which command goes with an input that is about to be sent.</summary>
    internal void Place(ref T input, Buffer<T> history, uint now)
    {
        if (now - wentOnAt <= MaxWaitMs)
        {
            input.CatchUp(missed);
        }

        missed = default;
        if (history.GetInputAtTick(input.Tick, out var sent))
        {
            // A client as far ahead as it may be sends a tick again, and of that the server keeps what came first.
            waiting.Add(input);
            (input, missed) = (sent, input);
            return;
        }

        wentOnAt = now;
        if (unconfirmed.Count == MaxUnconfirmed)
        {
            waiting.Add(input);
            input.TakeCommand(default);
        }
        else
        {
            waiting.GiveTo(ref input);
            if (input.HasCommand)
            {
                unconfirmed.Add((input, now));
            }
        }
    }
}
