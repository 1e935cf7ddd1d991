using System.Collections;
using Orvane.Core;
using Zell.CrashAnalytics;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Loads that are tried again after 1, 2 and 3 seconds, and count as one. Meanwhile their errors are no crashes.</summary>
internal sealed class RetriedLoads(ICrashReporterCriteria crashReporterCriteria, IStaticLifecycleHub staticLifecycleHub)
{
    private const int MAX_RETRIES = 3;

    private readonly List<Item> items = [];

    /// <summary>All are here, or the last one has been given up.</summary>
    public event Action? Completed;

    public LoadStatus Status { get; private set; }

    /// <summary>What is not here yet.</summary>
    public IReadOnlyList<Item> Items => items;

    /// <param name="loads">What to load: its name, and how a try begins.</param>
    public void Start(IReadOnlyList<(string Name, Func<LoadOperation> Load)> loads)
    {
        if (loads.Count == 0)
        {
            Complete(LoadStatus.Succeeded);
            return;
        }

        crashReporterCriteria.DisableCrashOnLogError();
        items.AddRange(loads.Select(load => new Item(load.Name, load.Load)));
        foreach (var item in items.ToArray())
        {
            staticLifecycleHub.StartStepRoutine(Fetch(item));
        }
    }

    private IEnumerator Fetch(Item item)
    {
        while (true)
        {
            item.Operation = item.Load();
            yield return item.Operation;
            if (item.Operation.Status == LoadStatus.Succeeded)
            {
                items.Remove(item);
                break;
            }

            if (item.NumRetry == MAX_RETRIES)
            {
                item.IsGivenUp = true;
                break;
            }

            yield return new WaitSeconds(++item.NumRetry);
        }

        if (items.TrueForAll(left => left.IsGivenUp))
        {
            crashReporterCriteria.EnableCrashOnLogError();
            Complete(items.Count == 0 ? LoadStatus.Succeeded : LoadStatus.Failed);
        }
    }

    private void Complete(LoadStatus status)
    {
        Status = status;
        Completed?.Invoke();
    }

    internal sealed class Item(string name, Func<LoadOperation> load)
    {
        public string Name => name;

        public Func<LoadOperation> Load => load;

        /// <summary>The last try.</summary>
        public LoadOperation? Operation { get; set; }

        public int NumRetry { get; set; }

        public bool IsGivenUp { get; set; }
    }
}
