using Orvane.Flow;
using Orvane.Injection;
using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Holds what lives from the start to the end of the program, and lets the graph of its screens run.</summary>
public sealed class MainContext : ContextRoot
{
    private StateMachineLoader? flow;

    public string levelManagerSettings = "";
    public string gamemodeCollectionAddress = "";
    public string vehicleManagerSettingsAddress = "";
    public string pilotsManagerSettingsAddress = "";

    /// <summary>The graph of the program; switched off until everything is here.</summary>
    public SceneObject? MainFlow;

    /// <summary>Tells the player when the backend is away.</summary>
    public ContentReference<SceneObject> connectionProblems = new("");

    private static BootstrapContext Start => GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BootstrapContext>();

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.Main, GetContainerByIdentifier(ContextId.Bootstrap)));
        container.RegisterExtension<AddressablesContainerExtension>();
        container.RegisterExtension<DisposablesContainerExtension>();
        try
        {
            Bind(container);
        }
        catch (Exception exception)
        {
            Start.Fail(exception);
            return;
        }

        flow = MainFlow!.GetRequired<StateMachineLoader>();
    }

    protected override void Init()
    {
        if (flow is not null)
        {
            _ = Begin();
        }
    }

    private async Task Begin()
    {
        try
        {
            var container = GetContainerByIdentifier(ContextId.Main);
            await container.GetExtension<AddressablesContainerExtension>()!;
            if (IsAlive)
            {
                container.Resolve<LevelManager>();
                MainFlow!.SetActive(true);
            }
        }
        catch (Exception exception)
        {
            Start.Fail(exception);
        }
    }

    protected override void OnUpdate()
    {
        if (flow is { HasFailed: true })
        {
            Start.Fail("There is no graph of its screens.");
            flow = null;
        }
        else if (flow is { RootState: not null, HasFinished: true })
        {
            Runtime.Current.End();
        }
    }

    /// <summary>Apart, as a server would load the classes with the method that names them.</summary>
    private static void BindPicture(InjectionContainer container)
    {
        container.Bind<MatchNotes>().ToSingleton();
        container.Bind<IMatchPicture>().ToSingleton<MatchPicture>();
        TelemetryBindings.FollowQuality(container);
    }

    private void Bind(InjectionContainer container)
    {
        container.Bind<LevelManagerSettings>().ToAddressable<LevelManagerSettings>(levelManagerSettings);
        container.Bind<GamemodeCollection>().ToAddressable<GamemodeCollection>(gamemodeCollectionAddress);
        container.Bind<VehicleManagerSettings>().ToAddressable<VehicleManagerSettings>(vehicleManagerSettingsAddress);
        container.Bind<PilotManagerSettings>().ToAddressable<PilotManagerSettings>(pilotsManagerSettingsAddress);
        container.Bind<LevelManager>().ToSingleton();
        container.Bind<GamemodeManager>().ToSingleton();
        container.Bind<VehicleManager>().ToSingleton();
        container.Bind<PilotManager>().ToSingleton();
        container.Bind<MultiplayerContext>().ToInstance(MultiplayerContext.FromContent());
        container.Bind<MatchSetup>().ToSingleton();
        container.Bind<LobbyToGameplayConfigurator>().ToSingleton();
        container.Bind<ClankersMatchApiWrapper>().ToSingleton();
        container.Bind<MatchSearch>().ToTransient(typeof(MatchSearch));
        container.Bind<LocalAccount>().ToSingleton();

        container.Bind<ApplicationSettingsManager>().ToSingleton();
        container.Bind<InventoryManager>().ToSingleton();
        container.Bind<MetaConfigManager>().ToSingleton();
        container.Bind<PlayerAccountManager>().ToSingleton();
        container.Bind<ProductsManager>().ToSingleton();

        var isServer = container.Resolve<ServerInfo>().StartServer;
        if (isServer || container.Resolve<GameOptions>().IsPastMenus)
        {
            container.Bind<ILocalPersistenceManager>().ToSingleton<GuestPersistenceManager>();
        }
        else
        {
            container.Bind<ILocalPersistenceManager>().ToSingleton<LocalPersistenceManager>();
        }

        if (isServer)
        {
            container.Bind<IMatchPicture>().ToSingleton<NoPicture>();
        }
        else
        {
            BindPicture(container);
        }

        var connection = connectionProblems.IsValid && !isServer
            ? Runtime.Current.Content.Instantiate(connectionProblems, Owner).Now()
            : new SceneObject("Connection", Owner);
        container.Bind<ConnectionManager>().ToInstance(connection.Get<ConnectionManager>() ?? connection.Add<ConnectionManager>());
    }
}
