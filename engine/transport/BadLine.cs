namespace Zell.Engine.Transport;

internal enum Direction
{
    In,
    Out,
}

/// <summary>
/// Acts out a bad line: holds messages back and loses some. A reliable message is never lost; it comes late, like one that
/// had to be sent again, and those behind it wait. Its time is the time it is told of and its chance follows from the seed,
/// so a run repeats exactly.
/// </summary>
internal sealed class BadLine(LineConditions conditions, int seed) : IDisposable
{
    private readonly Random chance = new(seed);
    private readonly PriorityQueue<Travelling, (double Due, int Order)> travelling = new();
    private readonly double[] lastReliable = new double[2];
    private readonly int[] unreliableCount = new int[2];
    private double now;
    private int order;

    internal void Take(Pipeline pipeline, Direction direction, ReadOnlySpan<byte> data)
    {
        var jitter = Math.Min(conditions.JitterMs, conditions.DelayMs);
        var due = now + conditions.DelayMs + (((chance.NextDouble() * 2) - 1) * jitter);
        var isLost = chance.Next(100) < conditions.DropPercentage;
        if (pipeline == Pipeline.Reliable)
        {
            due = Math.Max(isLost ? due + (2 * conditions.DelayMs) : due, lastReliable[(int)direction]);
            lastReliable[(int)direction] = due;
        }
        else if (isLost || unreliableCount[(int)direction] >= conditions.MaxPacketCount)
        {
            return;
        }
        else
        {
            unreliableCount[(int)direction]++;
        }

        travelling.Enqueue(new Travelling(pipeline, direction, Message.Of(data)), (due, order++));
    }

    internal void Advance(float milliseconds) => now += milliseconds;

    /// <summary>Takes out the next message that has reached the end of the line by now.</summary>
    internal bool TryDeliver(out Travelling arrived)
    {
        arrived = default;
        if (!travelling.TryPeek(out _, out var when) || when.Due > now)
        {
            return false;
        }

        arrived = travelling.Dequeue();
        if (arrived.Pipeline == Pipeline.Unreliable)
        {
            unreliableCount[(int)arrived.Direction]--;
        }

        return true;
    }

    public void Dispose()
    {
        while (travelling.TryDequeue(out var left, out _))
        {
            left.Message.Return();
        }
    }

    internal readonly record struct Travelling(Pipeline Pipeline, Direction Direction, Message Message);
}
