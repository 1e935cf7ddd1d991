using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Vantor;

namespace Zell.Clankers.Bench.Services;

/// <summary>A player in the lobby who does nothing: his data are there and wait for their next refresh.</summary>
internal sealed class IdlePlayer : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly VantorInitializer initializer = new();

    public IdlePlayer()
    {
        var configuration = new VantorRunConfiguration();
        var provider = new SceneObject("Configuration") { IsActive = false };
        provider.Add<ConfigurationProvider>().Configs = [configuration];
        provider.SetActive(true);
        runtime.Routines.Start(initializer.Init()!);

        var rpc = initializer.JsonRpc!;
        var identity = new IdentityManager(initializer.Identity!);
        var settings = new ApplicationSettingsManager(rpc, configuration, identity);
        var inventory = new InventoryManager(rpc, configuration, identity);
        var config = new MetaConfigManager(rpc, configuration, identity);
        var products = new ProductsManager(rpc, configuration, identity);
        inventory.Init();
        config.Init();
        identity.LoginPlayer();
        while (!settings.IsReady() || !inventory.IsReady() || !config.IsReady() || products.GetProducts(ClankersPlacements.OPEN_TOYBOX) is null)
        {
            RunFrame();
            Thread.Sleep(1);
        }
    }

    /// <summary>So short that no refresh comes due.</summary>
    public void RunFrame() => runtime.RunFrame(1e-6f);

    public void Dispose()
    {
        initializer.Destroy();
        runtime.Dispose();
    }
}
