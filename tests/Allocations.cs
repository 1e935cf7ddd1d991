namespace Zell.Clankers.Tests;

internal static class Allocations
{
    /// <summary>
    /// How many bytes this thread allocates whenever it does something: the least of several rounds. Lists and pools that still grow,
    /// and the runtime's own work, show in some rounds only.
    /// </summary>
    public static long Of(Action action, int rounds = 20)
    {
        action();
        var least = long.MaxValue;
        for (var round = 0; round < rounds && least > 0; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        return least;
    }
}
