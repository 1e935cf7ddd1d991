/*
 * Loads the configured catalogs one after another at start-up and holds every load operation until
 * the step is undone.
 */
using System.Collections;
using Zell.Engine;
using Zell.Engine.Content;

namespace Orvane.Core;

/// <summary>The start-up step that brings the catalogs of a <see cref="ContentConfiguration"/>.</summary>
public sealed class CatalogsInitializer : StartupInitializer
{
    private readonly List<LoadOperation> loads = [];

    public override IEnumerator Init()
    {
        var content = Runtime.Current.Content;
        // Both properties are set before the first load; a missing configuration gives empty text,
        // not an error.
        content.Properties["Server"] = Find<ServerConfiguration>()?.ContentAddress ?? "";
        content.Properties["Folder"] = Find<FolderConfiguration>()?.ContentFolder ?? "";
        foreach (var catalog in Find<ContentConfiguration>()?.Catalogs ?? [])
        {
            var load = content.LoadCatalog(catalog);
            // Noted before the wait, so that Destroy also releases a load that failed:
            // Bootstrapper undoes failed steps too.
            loads.Add(load);
            yield return load;
            if (load.Error is { } error)
            {
                // Bootstrapper listens for this and starts no further step.
                NotifyInitializationError($"The catalog '{catalog}' can't be loaded: {error.Message}");
                yield break;
            }
        }
    }

    public override void Destroy()
    {
        loads.ForEach(load => load.Release());
        loads.Clear();
    }

    private static T? Find<T>()
        where T : BaseGameConfig => ConfigurationProvider.Instance?.GetConfiguration<T>();
}
