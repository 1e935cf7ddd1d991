using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>A player's latest inputs, in no particular order.</summary>
public static class HcNetPlayerInputUtility
{
    public const int MaxInputs = 50;

    /// <summary>Keeps an input: in the place of the one of the same tick, else in a new place, else in that of the oldest.</summary>
    public static void AddInput<T>(this Buffer<T> inputs, in T input) where T : struct, IHcNetPlayerInput<T>
    {
        var oldest = 0;
        for (var index = 0; index < inputs.Count; index++)
        {
            if (inputs[index].Tick == input.Tick)
            {
                inputs[index] = input;
                return;
            }

            if (inputs[index].Tick <= inputs[oldest].Tick)
            {
                oldest = index;
            }
        }

        if (inputs.Count < MaxInputs)
        {
            inputs.Add(input);
        }
        else
        {
            inputs[oldest] = input;
        }
    }

    public static bool GetInputAtTick<T>(this Buffer<T> inputs, uint tick, out T input) where T : struct, IHcNetPlayerInput<T>
    {
        foreach (ref readonly var stored in inputs.Span)
        {
            if (stored.Tick == tick)
            {
                input = stored;
                return true;
            }
        }

        input = default;
        return false;
    }

    public static bool HasTickAt<T>(this Buffer<T> inputs, uint tick) where T : struct, IHcNetPlayerInput<T> =>
        inputs.GetInputAtTick(tick, out _);

    /// <summary>The newest input that is not meant for a later tick.</summary>
    public static bool GetClosestInputAtTick<T>(this Buffer<T> inputs, uint tick, out T input) where T : struct, IHcNetPlayerInput<T>
    {
        input = default;
        foreach (ref readonly var stored in inputs.Span)
        {
            if (stored.Tick <= tick && stored.Tick >= input.Tick)
            {
                input = stored;
            }
        }

        return input.Tick != 0;
    }
}
