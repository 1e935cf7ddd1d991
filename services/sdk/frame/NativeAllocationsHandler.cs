using Orvane.Core;

namespace Zell.Vantor;

/// <summary>Takes the values that a callback of the SDK brought.</summary>
public delegate void ActionMultiParams(params object?[] values);

/// <summary>
/// The callbacks of one operation of the SDK. Whoever started the operation owns it, and disposes of it when he expects no more
/// answers: later ones reach nobody.
/// </summary>
public sealed class NativeAllocationsHandler : IDisposable
{
    public const int InvalidId = -1;

    private static readonly Log<NativeAllocationsHandler> Log = new();

    private readonly Dictionary<int, ActionMultiParams> callbacks = [];

    internal NativeAllocationsHandler(int id) => Id = id;

    public int Id { get; }

    /// <summary>What the SDK gets to know the operation by.</summary>
    public nint Address => Id;

    /// <summary>Each index has one callback: the first stays.</summary>
    public void RegisterCallback(int index, ActionMultiParams callback)
    {
        if (!callbacks.TryAdd(index, callback))
        {
            Log.Error($"There is a callback for that id already registered: {index}");
        }
    }

    public ActionMultiParams? GetCallback(int index)
    {
        if (callbacks.TryGetValue(index, out var callback))
        {
            return callback;
        }

        Log.Error($"There is not callback for the id {index}");
        return null;
    }

    public void ClearCallbacks() => callbacks.Clear();

    public void Dispose()
    {
        ClearCallbacks();
        NativeAllocationsManager.RemoveHandler(this);
    }
}
