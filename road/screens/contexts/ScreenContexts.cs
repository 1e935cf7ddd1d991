using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>What the two states of the collection share.</summary>
public sealed class CollectionContext : ContextRoot
{
    public VehicleCollectionView vehicleCollectionView = null!;
    public CollectionBottomBarView collectionBottomBarView = null!;

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.Collection, GetContainerByIdentifier(ContextId.Meta)));
        container.Bind<VehicleCollectionView>().ToInstance(vehicleCollectionView);
        container.Bind<CollectionBottomBarView>().ToInstance(collectionBottomBarView);
    }

    protected override void Init()
    {
    }
}

/// <summary>What the two states of the upgrade share.</summary>
public sealed class VehicleUpgradeContext : ContextRoot
{
    public VehicleUpgradeView vehicleUpgradeView = null!;
    public VehicleUpgradeInfoView vehicleUpgradeInfoView = null!;

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.VehicleUpgrade, GetContainerByIdentifier(ContextId.Meta)));
        container.Bind<VehicleUpgradeView>().ToInstance(vehicleUpgradeView);
        container.Bind<VehicleUpgradeInfoView>().ToInstance(vehicleUpgradeInfoView);
    }

    protected override void Init()
    {
    }
}

/// <summary>What the screen after a match needs. The other screens aren't there then.</summary>
public sealed class MatchResultsContext : ContextRoot
{
    public VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    public PilotMetaViewProvider pilotMetaViewProvider = null!;

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.MatchResults, GetContainerByIdentifier(ContextId.Main)));
        container.Bind<VehicleMetaViewProvider>().ToInstance(vehicleMetaViewProvider);
        container.Bind<PilotMetaViewProvider>().ToInstance(pilotMetaViewProvider);
        container.Bind<UICameraProvider>().ToSingleton();
        container.Bind<CurrentAnimationsPlaying>().ToSingleton();
    }

    protected override void Init()
    {
    }
}
