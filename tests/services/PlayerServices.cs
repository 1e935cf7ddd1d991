using System.Diagnostics;
using Orvane.Core;
using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Services;

/// <summary>
/// A player who is logged in, with everything that the game asks about an account, answered in this process. Answers come in later
/// frames: <see cref="RunUntil"/> brings them.
/// </summary>
internal sealed class PlayerServices : IDisposable
{
    private readonly VantorInitializer initializer = new();

    /// <param name="serverUrl">The address of a backend that answers instead.</param>
    /// <param name="certificate">The backend's, if no authority vouches for it.</param>
    /// <param name="line">Lies between the game and whoever answers.</param>
    public PlayerServices(
        Runtime runtime, ILocalPersistenceManager? persistence = null, string serverUrl = "", string certificate = "", Func<IJsonRpc, IJsonRpc>? line = null)
    {
        Runtime = runtime;
        var configuration = new VantorRunConfiguration { ServerUrl = serverUrl, SSLCertificate = certificate };
        var provider = new SceneObject("Configuration") { IsActive = false };
        provider.Add<ConfigurationProvider>().Configs = [configuration];
        provider.SetActive(true);
        runtime.Routines.Start(initializer.Init()!);
        IJsonRpc rpc = initializer.JsonRpc!;
        rpc = line is null ? rpc : line(rpc);
        Local = new LocalAccount(rpc, configuration);
        Identity = new IdentityManager(initializer.Identity!);
        Settings = new ApplicationSettingsManager(rpc, configuration, Identity);
        Account = new PlayerAccountManager(rpc, configuration, Identity, persistence ?? new ForgetfulPersistence());
        Inventory = new InventoryManager(rpc, configuration, Identity);
        Config = new MetaConfigManager(rpc, configuration, Identity);
        Products = new ProductsManager(rpc, configuration, Identity);
        Account.Init();
        Inventory.Init();
        Config.Init();
        Identity.LoginPlayer();
        RunUntil(() => Account.IsReady() && Inventory.IsReady() && Config.IsReady() && Products.GetProducts(ClankersPlacements.OPEN_TOYBOX) is not null);
    }

    public Runtime Runtime { get; }

    public IdentityManager Identity { get; }

    public ApplicationSettingsManager Settings { get; }

    public PlayerAccountManager Account { get; }

    public InventoryManager Inventory { get; }

    public MetaConfigManager Config { get; }

    public ProductsManager Products { get; }

    public LocalAccount Local { get; }

    public ICrashReporter CrashReporter => initializer.CrashReporter!;

    public void RunUntil(Func<bool> isDone)
    {
        for (var began = Stopwatch.GetTimestamp(); !isDone(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(began) < TimeSpan.FromSeconds(20), "The answer doesn't come.");
            Runtime.RunFrame(1 / 60f);
        }
    }

    public void Dispose() => initializer.Destroy();
}

/// <summary>Keeps the player's choices for as long as the test lasts.</summary>
internal sealed class ForgetfulPersistence : ILocalPersistenceManager
{
    private readonly List<VehicleId> vehicles = [VehicleId.Jeep, VehicleId.None, VehicleId.None];

    private string name = "";

    public bool TakeWarning(bool mayTry) => false;

    public bool IsReady() => true;

    public string GetPlayerName() => name;

    public void SetPlayerName(string name) => this.name = name;

    public GamemodeIdentifier GetGameModeSelected() => GamemodeIdentifier.VorazAreVude;

    public void SetGameMode(GamemodeIdentifier mode)
    {
    }

    public List<VehicleId> GetVehiclesSelected() => [.. vehicles];

    public void SetVehicleSelected(VehicleId vehicleId, int position)
    {
        RemoveVehicleSelected(vehicleId);
        vehicles[position] = vehicleId;
    }

    public void RemoveVehicleSelected(VehicleId vehicleId)
    {
        if (vehicles.IndexOf(vehicleId) is >= 0 and var position)
        {
            vehicles[position] = VehicleId.None;
        }
    }

    public void AddVehicleSelected(VehicleId vehicleId)
    {
        if (vehicles.IndexOf(VehicleId.None) is >= 0 and var position)
        {
            vehicles[position] = vehicleId;
        }
    }

    public bool IsVehicleSelected(VehicleId vehicleId) => vehicles.Contains(vehicleId);

    public void ResetLocalData()
    {
    }
}
