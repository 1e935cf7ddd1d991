namespace Orvane.Core;

/// <summary>Numbers promises and, for whoever looks for one that never settles, knows those that are pending on this thread.</summary>
public static class PromiseTracking
{
    [ThreadStatic]
    private static HashSet<IPromise>? pendingPromises;

    private static int lastId;

    [field: ThreadStatic]
    public static bool EnablePromiseTracking { get; set; }

    public static ISet<IPromise> PendingPromises => pendingPromises ??= [];

    /// <summary>The first one is 1.</summary>
    public static int NextId() => Interlocked.Increment(ref lastId);
}
