using Zell.Engine.Diagnostics;

namespace Zell.Vantor;

/// <summary>Hands what the SDK calls back with to the program. No exception may go back into the SDK.</summary>
internal static class NativeCallbacks
{
    /// <param name="userData">What the SDK was given to know the operation by.</param>
    /// <param name="index">Which of the operation's callbacks it is.</param>
    /// <param name="values">Copies of what the SDK brought.</param>
    public static void Call(nint userData, int index, params object?[] values)
    {
        try
        {
            NativeAllocationsManager.GetCallback(NativeAllocationsManager.GetHandler(userData), index)?.Invoke(values);
        }
        catch (Exception exception)
        {
            EngineLog.Uncaught("What the SDK brought was not dealt with.", exception);
        }
    }
}
