namespace Zell.Clankers.Tests;

internal static class Allocations
{
    /// <summary>How many bytes this thread allocates in an action that has run before.</summary>
    public static long Of(Action action)
    {
        action();
        action();
        var before = GC.GetAllocatedBytesForCurrentThread();
        action();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
