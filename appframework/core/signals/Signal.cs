namespace Orvane.Core;

public sealed class Signal : SignalBase<Action>
{
    /// <summary>Calls all listeners. If one throws, the rest are not called and the exception goes to the caller.</summary>
    public void Emit()
    {
        var count = BeginEmission();
        try
        {
            for (var slot = 0; slot < count; slot++)
            {
                ListenerAt(slot)?.Invoke();
            }
        }
        finally
        {
            EndEmission();
        }
    }
}

public sealed class Signal<T> : SignalBase<Action<T>>
{
    /// <inheritdoc cref="Signal.Emit"/>
    public void Emit(T argument)
    {
        var count = BeginEmission();
        try
        {
            for (var slot = 0; slot < count; slot++)
            {
                ListenerAt(slot)?.Invoke(argument);
            }
        }
        finally
        {
            EndEmission();
        }
    }
}
