using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>What a client sends in every step: which snapshots it has, and its latest inputs, the newest first.</summary>
internal static class HcNetInputMessage
{
    /// <summary>The bytes before the inputs: protocol, two times, the last snapshot and those before it.</summary>
    internal const int HeaderSize = 1 + HcNetMessageHeader.TimesSize + sizeof(uint) + 1;

    /// <summary>Writes the inputs of so many ticks back from the current one, as far as there are any.</summary>
    /// <param name="commands">Inputs that go along however old they are, the oldest first.</param>
    internal static void Write<T>(
        ref BitWriter writer, Buffer<T> inputs, uint currentTick, uint windowSize, IReadOnlyList<(T Input, uint SentAt)> commands)
        where T : struct, IHcNetPlayerInput<T>
    {
        var oldest = currentTick - Math.Min(windowSize, currentTick);
        var count = 0u;
        for (var tick = currentTick; tick > oldest; tick--)
        {
            count += inputs.HasTickAt(tick) ? 1u : 0;
        }

        var older = 0;
        while (older < commands.Count && commands[older].Input.Tick <= oldest)
        {
            older++;
        }

        writer.WritePackedUInt(count + (uint)older);
        var baseline = default(T);
        for (var tick = currentTick; tick > oldest; tick--)
        {
            if (inputs.GetInputAtTick(tick, out var input))
            {
                Write(ref writer, input, baseline);
                baseline = input;
            }
        }

        while (older > 0)
        {
            var input = commands[--older].Input;
            Write(ref writer, input, baseline);
            baseline = input;
        }
    }

    /// <summary>Begins to read the inputs of a message. False when it claims more than there can be.</summary>
    internal static bool TryReadCount(ref BitReader reader, out uint count)
    {
        count = reader.ReadPackedUInt();
        return count <= HcNetPlayerInputUtility.MaxInputs && reader.FailedReads == 0;
    }

    /// <summary>Reads the next input. False when the message ends too early for it.</summary>
    /// <param name="baseline">The input read before this one, or an input of tick 0.</param>
    internal static bool TryRead<T>(ref BitReader reader, in T baseline, out T input) where T : struct, IHcNetPlayerInput<T>
    {
        input = new T { Tick = reader.ReadPackedUInt() };
        if (baseline.Tick == 0)
        {
            input.Deserialize(ref reader);
        }
        else
        {
            input.DeserializeDelta(ref reader, baseline);
        }

        return reader.FailedReads == 0;
    }

    private static void Write<T>(ref BitWriter writer, in T input, in T baseline) where T : struct, IHcNetPlayerInput<T>
    {
        writer.WritePackedUInt(input.Tick);
        if (baseline.Tick == 0)
        {
            input.Serialize(ref writer);
        }
        else
        {
            input.SerializeDelta(ref writer, baseline);
        }
    }
}
