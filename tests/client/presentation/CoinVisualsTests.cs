using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Where coins are seen.</summary>
public sealed class CoinVisualsTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void CarriedCoinsPileUpAndGoWithTheVehicle()
    {
        var vehicle = AddContainer(duration: 0.5f);
        var (first, second) = (AddCoin(new Vector3(4, 0, 0)), AddCoin(new Vector3(0, 0, 4)));
        Change(first, CollectableState.Collected, vehicle);
        Change(second, CollectableState.Collected, vehicle);
        Run(0.25f);
        Assert.InRange(first.Transform.Position.X, 1, 3);

        vehicle.Transform.Position = new Vector3(0, 0, 50);
        Run(0.5f);
        Assert.Equal((new Vector3(0, 0, 50), new Vector3(0, 1, 50)), (first.Transform.Position, second.Transform.Position));

        Change(second, CollectableState.Dropped, null);
        second.Transform.Position = Vector3.Zero;
        Run(0.5f);
        Assert.Equal((Vector3.Zero, Vector3.One), (second.Transform.Position, second.Transform.LocalScale));
        Assert.True(vehicle.HasCollectables);
    }

    [Fact]
    public void ADeliveredCoinScoresWhenItArrivesAndIsGone()
    {
        var (vehicle, zone, scored) = (AddContainer(duration: 0), AddContainer(duration: 1), 0);
        vehicle.OnScore = () => scored++;
        zone.arrival = new CoinTakenEffect();
        var coin = AddCoin(Vector3.Zero);
        Change(coin, CollectableState.Collected, vehicle);
        Run(0.1f);
        Change(coin, CollectableState.Deposited, zone);
        Run(0.8f);
        Assert.Equal((0, true), (scored, coin.Owner.IsActive));

        Run(0.4f);
        Assert.Equal((1, false), (scored, coin.Owner.IsActive));
        coin.Owner.Destroy();
        Run(0.1f);
        Assert.Equal((1, false), (scored, zone.HasCollectables));
    }

    /// <summary>Who joins a match late sees coins before the vehicles that carry them.</summary>
    [Fact]
    public void ACarriedCoinGoesToItsVehicleWhenThatIsSeen()
    {
        using var world = new World("Match");
        var (vehicle, entity) = (world.Entities.Create(), world.Entities.Create());
        world.Entities.Add(entity, new CollectableComponent { state = CollectableState.Collected, collectorEntity = { entity = vehicle } });
        var exporter = new CollectableExporter();
        exporter.Init(AddCoin(Vector3.Zero).Owner, world.Entities, entity, null!);
        exporter.OnCreate();
        exporter.OnExport();
        Run(0.1f);

        var container = AddContainer(duration: 1);
        container.Transform.Position = new Vector3(30, 0, 0);
        world.Entities.Add(vehicle, new HcEntitySceneObjectComponent(container.Owner));
        exporter.OnExport();
        Assert.True(container.HasCollectables);

        // And not through the whole level, as if it had just been taken.
        Run(0.1f);
        Assert.Equal(30, exporter.ExportSceneObject.Transform.Position.X, 0.1f);
    }

    /// <summary>After a gap in the line nobody has seen it on the ground in between.</summary>
    [Fact]
    public void ACoinThatChangesHandsUnseenGoesToItsNewVehicle()
    {
        using var world = new World("Match");
        var (entity, exporter) = (world.Entities.Create(), new CollectableExporter());
        var vehicles = new[] { AddContainer(duration: 0), AddContainer(duration: 0) };
        world.Entities.Add(entity, new CollectableComponent { state = CollectableState.Collected });
        exporter.Init(AddCoin(Vector3.Zero).Owner, world.Entities, entity, null!);
        exporter.OnCreate();
        foreach (var container in vehicles)
        {
            var vehicle = world.Entities.Create();
            world.Entities.Add(vehicle, new HcEntitySceneObjectComponent(container.Owner));
            world.Entities.Write<CollectableComponent>(entity).collectorEntity.entity = vehicle;
            exporter.OnExport();
            Run(0.1f);
        }

        Assert.Equal([false, true], vehicles.Select(vehicle => vehicle.HasCollectables));
    }

    /// <summary>Scene objects of coins that are gone show new ones.</summary>
    [Fact]
    public void ACoinThatIsUsedAgainIsFree()
    {
        using var world = new World("Match");
        var (vehicle, carried, free) = (world.Entities.Create(), world.Entities.Create(), world.Entities.Create());
        var container = AddContainer(duration: 0);
        world.Entities.Add(vehicle, new HcEntitySceneObjectComponent(container.Owner));
        world.Entities.Add(carried, new CollectableComponent { state = CollectableState.Collected, collectorEntity = { entity = vehicle } });
        world.Entities.Add(free, new CollectableComponent());
        var (coin, exporter) = (AddCoin(Vector3.Zero), new CollectableExporter());
        Show(carried);
        Assert.True(container.HasCollectables);

        coin.Owner.SetActive(false);
        exporter.OnDestroy();
        Assert.False(container.HasCollectables);
        coin.Owner.SetActive(true);
        Show(free);
        Assert.Equal(Vector3.One, coin.Transform.LocalScale);
        Show(carried);
        Assert.True(container.HasCollectables);

        void Show(Entity entity)
        {
            exporter.Init(coin.Owner, world.Entities, entity, null!);
            exporter.OnCreate();
            exporter.OnExport();
            Run(0.1f);
        }
    }

    private static CollectableContainer AddContainer(float duration)
    {
        var container = new SceneObject("Container").Add<CollectableContainer>();
        container.transitionDuration = duration;
        return container;
    }

    private static CollectableVisuals AddCoin(Vector3 at)
    {
        var coin = new SceneObject("Coin").Add<CollectableVisuals>();
        coin.Transform.Position = at;
        coin.viewRoot = new SceneObject("View", coin.Owner).Transform;
        (coin.OnStackPositionOffset, coin.OnStackScale) = (Vector3.UnitY, new Vector3(0.5f));
        return coin;
    }

    private static void Change(CollectableVisuals coin, CollectableState state, CollectableContainer? container) =>
        coin.UpdateCollectableState(new CollectableComponent { state = state }, container);

    private void Run(float seconds)
    {
        for (var time = 0f; time < seconds - 0.01f; time += 0.05f)
        {
            runtime.RunFrame(0.05f);
        }
    }
}
