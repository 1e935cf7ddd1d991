using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>What the screens around a match share.</summary>
public sealed class MetaContext : ContextRoot
{
    public VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    public PilotMetaViewProvider pilotMetaViewProvider = null!;
    public LobbyView lobbyView = null!;
    public AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    public MetaTopHudView metaTopHudView = null!;
    public WaitingForServerView waitingForServerView = null!;

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.Meta, GetContainerByIdentifier(ContextId.Main)));
        container.Bind<VehicleMetaViewProvider>().ToInstance(vehicleMetaViewProvider);
        container.Bind<PilotMetaViewProvider>().ToInstance(pilotMetaViewProvider);
        container.Bind<UICameraProvider>().ToSingleton();
        container.Bind<CollectionSelection>().ToSingleton();
        container.Bind<LobbyViewProvider>().ToSingleton();
        container.Bind<LobbyView>().ToInstance(lobbyView);
        container.Bind<AcrossScreensBackgroundTimelines>().ToInstance(acrossScreensBackgroundTimelines);
        container.Bind<MetaTopHudView>().ToInstance(metaTopHudView);
        container.Bind<WaitingForServerView>().ToInstance(waitingForServerView);
        container.Bind<CurrentAnimationsPlaying>().ToSingleton();
    }

    protected override void Init()
    {
    }
}
