using System.Diagnostics;

namespace Zell.Engine.Diagnostics;

/// <summary>What the program holds of the machine's memory, in bytes. Asking is dear and leaves garbage, so it is asked once a second.</summary>
public static class MemoryUse
{
    private static readonly Lock Asking = new();
    private static long asked;
    private static long workingSet;
    private static long committed;

    public static long WorkingSet
    {
        get
        {
            Ask();
            return Volatile.Read(ref workingSet);
        }
    }

    /// <summary>Of the memory for objects.</summary>
    public static long Committed
    {
        get
        {
            Ask();
            return Volatile.Read(ref committed);
        }
    }

    private static void Ask()
    {
        lock (Asking)
        {
            if (asked == 0 || Stopwatch.GetElapsedTime(asked).TotalSeconds >= 1)
            {
                (asked, workingSet, committed) = (Stopwatch.GetTimestamp(), Environment.WorkingSet, GC.GetGCMemoryInfo().TotalCommittedBytes);
            }
        }
    }
}
