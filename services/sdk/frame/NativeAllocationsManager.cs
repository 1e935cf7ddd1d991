using System.Collections.Concurrent;
using Orvane.Core;

namespace Zell.Vantor;

/// <summary>Finds the program's callbacks again when the SDK calls back with nothing but a number.</summary>
public static class NativeAllocationsManager
{
    private static readonly Log Log = new(typeof(NativeAllocationsManager));

    // Each engine uses only its own, but a game and a server may run in one process, each on its thread.
    private static readonly ConcurrentDictionary<int, NativeAllocationsHandler> HandlerMap = [];

    /// <summary>Makes the handler of a new operation.</summary>
    public static NativeAllocationsHandler CreateHandler()
    {
        while (true)
        {
            var handler = new NativeAllocationsHandler(Guid.NewGuid().GetHashCode());
            if (handler.Id is not (0 or NativeAllocationsHandler.InvalidId) && HandlerMap.TryAdd(handler.Id, handler))
            {
                return handler;
            }
        }
    }

    /// <summary>The handler that goes by the address; if there is none, one that knows no callbacks.</summary>
    public static NativeAllocationsHandler GetHandler(nint address)
    {
        if (HandlerMap.TryGetValue((int)address, out var handler))
        {
            return handler;
        }

        Log.Error($"No handler with request Id {(int)address} was found.");
        return new NativeAllocationsHandler(NativeAllocationsHandler.InvalidId);
    }

    public static void RegisterCallback(NativeAllocationsHandler handler, int index, ActionMultiParams callback) =>
        handler.RegisterCallback(index, callback);

    public static ActionMultiParams? GetCallback(NativeAllocationsHandler handler, int index)
    {
        if (handler.Id == NativeAllocationsHandler.InvalidId)
        {
            Log.Error($"---->  Handler has Invalid Id {handler.Id} (was NativeAllocationsManager.GetHandler previously called with an invalid address?)");
            return null;
        }

        return IsRegistered(handler) ? handler.GetCallback(index) : null;
    }

    /// <summary>Zero for a handler that was disposed of.</summary>
    public static nint GetAddress(NativeAllocationsHandler handler) => IsRegistered(handler) ? handler.Address : 0;

    public static void RemoveHandler(NativeAllocationsHandler handler) =>
        HandlerMap.TryRemove(KeyValuePair.Create(handler.Id, handler));

    private static bool IsRegistered(NativeAllocationsHandler handler)
    {
        if (HandlerMap.TryGetValue(handler.Id, out var known) && known == handler)
        {
            return true;
        }

        Log.Error($"----> Handler with Id {handler.Id} not found.");
        return false;
    }
}
