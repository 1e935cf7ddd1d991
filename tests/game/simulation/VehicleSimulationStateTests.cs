using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>The vehicles of a match, from their files to the road.</summary>
public sealed class VehicleSimulationStateTests : ContentFixture
{
    private readonly HcSession session = new(SimulationSystemOrder.All);

    static VehicleSimulationStateTests() => ComponentType.Register(typeof(VehicleEntity).Assembly);

    [Fact]
    public void APlayerGetsTheVehicleWhoseTypeItsPlaceInTheListGives()
    {
        Start("scout", "racer");
        session.AddSessionState(Vehicles("scout", "racer"));
        session.CreatePlayer().AddPlayerState(session, new PlayerConfigState(new PlayerConfigComponent { startingVehicleId = 1 }));

        Runtime.RunFrame(1 / 30f);

        Assert.True(session.SimulationWorld.System<VehicleSpawnSystem>().TryGetVehicleEntityFromPlayerId(1, out var vehicle));
        Assert.Equal(GuidOf("racer"), session.EntityManager.Read<VehicleEntity>(vehicle).PrefabGuid);
    }

    [Fact]
    public void AMatchWaitsForAVehicleThatCannotBeLoaded()
    {
        Start("scout");
        var vehicles = Vehicles("scout", "lost");
        session.AddSessionState(vehicles);
        session.CreatePlayer();
        Runtime.RunFrame(1 / 30f);
        Runtime.RunFrame(1 / 30f);

        Assert.True(session.AssetManager.BlockSimulation);
        Assert.Null(session.SimulationWorld.Find<VehicleSpawnSystem>());

        session.RemoveSessionState<VehicleSimulationPrefabsLoaderState>();
        Assert.Contains(TakeErrors(), error => error.Contains("lost"));
        Runtime.RunFrame(1 / 30f);
        Assert.Empty(session.AssetManager.GetAssetHandlesWithTagMask(-1));
    }

    private static VehicleSimulationPrefabsLoaderState Vehicles(params string[] names) => new(
        [.. names.Select((name, index) => new VehicleSimulationState(index, new HcAddressableReference<HcSerializedPrefab>(name), []))]);

    private static Hash128 GuidOf(string name) => new((uint)name.Length, 0, 0, name[0]);

    private void Start(params string[] vehicles)
    {
        foreach (var name in vehicles)
        {
            File.WriteAllText(Path.Combine(Folder, name), $$$"""
                [{"Entity": 1, "Template": {}, "Translation": {"Value": [0, 0, 0]}, "VehicleEntity": {"PrefabGuid": "{{{GuidOf(name)}}}"}}]
                """);
        }

        ContentCatalog.Write(
            Path.Combine(Folder, ContentCatalog.FileName),
            vehicles.Select(name => new CatalogEntry(name, GuidOf(name).ToString(), "HcSerializedPrefab", name, [], [])));
        Runtime.Content.AddCatalog(Folder);
        session.Initialise("Test");
        session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<VehicleSpawnedEventSystem>();
            context.RequestSystem<VehicleDespawnedEventSystem>();
        });
    }
}
