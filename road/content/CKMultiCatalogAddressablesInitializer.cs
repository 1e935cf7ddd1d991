/*
 * Loads the catalogs that the settings list, with one shared RetriedLoads for each Runtime. The
 * first instance writes the branch name and the catalog paths into the properties of the content
 * system and then starts the loads. Later instances only attach to those loads, and their own
 * settings go unread.
 */
using System.Runtime.CompilerServices;
using Orvane.Core;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Brings the catalogs of the settings, once for the whole program. A step routine may wait for it.</summary>
public sealed class CKMultiCatalogAddressablesInitializer : IWait
{
    /// <summary>
    /// Keyed weakly: a new Runtime gets loads of its own, and an entry does not keep an old Runtime
    /// alive.
    /// </summary>
    private static readonly ConditionalWeakTable<Runtime, RetriedLoads> Started = [];

    private readonly RetriedLoads loads;

    public CKMultiCatalogAddressablesInitializer(
        CKAddressablesRuntimeSettings runtimeSettings, ICrashReporterCriteria crashReporterCriteria, IStaticLifecycleHub staticLifecycleHub)
    {
        if (!Started.TryGetValue(Runtime.Current, out var started))
        {
            Started.Add(Runtime.Current, started = new RetriedLoads(crashReporterCriteria, staticLifecycleHub));
            started.Start(GetCatalogs(runtimeSettings));
        }

        loads = started;
        // Loads that ended before this line, as with an empty list, raise nothing here, so look at
        // IsDone before relying on the event.
        loads.Completed += () => Completed?.Invoke(this);
    }

    public event Action<CKMultiCatalogAddressablesInitializer>? Completed;

    public LoadStatus Status => loads.Status;

    public bool IsDone => Status != LoadStatus.None;

    /// <summary>The catalogs that are not here, and why.</summary>
    public IReadOnlyList<(string CatalogPath, Exception? Error)> Result => [.. loads.Items.Select(item => (item.Name, item.Operation?.Error))];

    bool IWait.KeepWaiting => !IsDone;

    private static List<(string, Func<LoadOperation>)> GetCatalogs(CKAddressablesRuntimeSettings settings)
    {
        var content = Runtime.Current.Content;
        // Comes before the paths are worked out, since a custom location may contain
        // "[BranchName]".
        content.Properties["BranchName"] = settings.BranchName;
        foreach (var catalog in settings.catalogSettingsList)
        {
            var path = CKAddressablesRuntime.GetCatalogPath(catalog);
            content.Properties[catalog.name + "Path"] = path;
            EngineLog.Info($"Setting Addressables PropertyName: {catalog.name}Path with Value: {path}");
        }

        // The game's own catalog got its path property above but is not loaded again. A path "X"
        // of a package "music" becomes "X/catalog_music.json".
        return
        [
            .. settings.catalogSettingsList
                .Where((_, index) => index != settings.ProjectLocalCatalogIndex)
                .Select(catalog => $"{CKAddressablesRuntime.GetCatalogPath(catalog)}/catalog_{catalog.name}.json")
                .Select(path => (path, (Func<LoadOperation>)(() => Load(path)))),
        ];
    }

    private static LoadOperation Load(string path)
    {
        EngineLog.Info($"Attemping to initialize remote catalog: {path}");
        return Runtime.Current.Content.LoadCatalog(path);
    }
}
