/*
 * Downloads the content of one label through RetriedLoads and hands on its status, progress and
 * completion, so that a step routine can wait for it.
 */
using Orvane.Core;
using Zell.Clankers.Start;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Brings sets of content to this machine before the first screen. A step routine may wait for it.</summary>
public sealed class AddressablesPreloadManager : IDownloadProgress, IWait
{
    private readonly RetriedLoads loads;

    public AddressablesPreloadManager(ICrashReporterCriteria crashReporterCriteria, IStaticLifecycleHub staticLifecycleHub)
    {
        loads = new RetriedLoads(crashReporterCriteria, staticLifecycleHub);
        loads.Completed += () => Completed?.Invoke(this);
    }

    public event Action<AddressablesPreloadManager>? Completed;

    public LoadStatus Status => loads.Status;

    /// <summary>
    /// A download that has been given up counts as done too, so whoever waits goes on without the
    /// content.
    /// </summary>
    public bool IsDone => Status != LoadStatus.None;

    bool IWait.KeepWaiting => !IsDone;

    public void PreloadAddressablesWithLabel(AddressablesLabels label) =>
        loads.Start([(label.ToString(), () => Runtime.Current.Content.Download(label.ToString()))]);

    /// <summary>
    /// Loads that have succeeded leave Items, so an empty list gives 1, also before anything was
    /// started.
    /// </summary>
    public float GetGlobalDownloadProgress() =>
        loads.Items.Count == 0 ? 1 : loads.Items.Average(static item => item.Operation?.Progress ?? 0);
}
