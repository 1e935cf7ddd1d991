using Orvane.Core;
using Zell.CrashAnalytics;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>The least start that there is: brings the catalogs, then lets the runner on the same object begin.</summary>
public sealed class MiniBootstrap : Behaviour
{
    private CKMultiCatalogAddressablesInitializer addressablesInitializer = null!;

    protected override void OnStart()
    {
        EngineLog.Info("Initializing addressables...");
        addressablesInitializer = new CKMultiCatalogAddressablesInitializer(
            CKAddressablesRuntime.RuntimeSettings, new CrashReporterCriteriaMock(), StaticLifecycleHub.GetInstance());
        if (addressablesInitializer.IsDone)
        {
            InitializerOnCompleted(addressablesInitializer);
        }
        else
        {
            addressablesInitializer.Completed += InitializerOnCompleted;
        }
    }

    private void InitializerOnCompleted(CKMultiCatalogAddressablesInitializer initializer)
    {
        if (initializer.Status == LoadStatus.Succeeded)
        {
            EngineLog.Info("Addressables Initialized.");
            Owner.GetRequired<BaseHalcyonRunner>().Init();
            return;
        }

        EngineLog.Error("Addressables failed to initialize:");
        foreach (var (path, error) in initializer.Result)
        {
            EngineLog.Error(error?.Message ?? path);
        }
    }
}
