using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>One of the game's levels with each of its vehicles on it, and drivers who explore it.</summary>
internal sealed class RoamedLevel : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly HcSession session = new(SimulationSystemOrder.All);
    private readonly MatchSetup setup = new();

    public RoamedLevel(string level, uint seed)
    {
        session.Initialise("Roaming");
        session.AddSessionState(new SimulationSessionState());
        setup.Choose(level).Levels.AddLevelSimulationStateToSession(session, setup.Levels.LevelToPlay, GamemodeIdentifier.None);
        session.AddSessionState(new VehicleSimulationPrefabsLoaderState(setup.Vehicles.CreateAllVehicleSimulationStates(), setup.Vehicles));
        foreach (var type in setup.Vehicles.GetAllVehicleIdsForLevel(0))
        {
            var config = new PlayerConfigComponent { startingVehicleId = type };
            session.CreatePlayer().AddPlayerState(session, new PlayerConfigState(config));
        }

        var vehicles = Entities.Query<VehicleEntity, HcOwnedByPlayer>();
        for (var frame = 0; vehicles.IsEmpty; frame++)
        {
            Assert.True(frame < 300, "No vehicle comes.");
            runtime.RunFrame(RoamingDriver.DeltaTime);
        }

        var places = new List<Vector3>();
        foreach (var point in Entities.Query<CoinSpawnPointComponent, Translation>())
        {
            places.Add(point.Read<Translation>().Value);
        }

        foreach (var point in Entities.Query<VehicleSpawnPointComponent, Translation>())
        {
            places.Add(point.Read<Translation>().Value);
        }

        foreach (var vehicle in vehicles.CopyEntities())
        {
            Drivers.Add(new RoamingDriver(Entities, vehicle, places, ++seed * 7919));
        }
    }

    public List<RoamingDriver> Drivers { get; } = [];

    public EntityManager Entities => session.EntityManager;

    public PhysicsWorld Physics => session.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;

    public void Step()
    {
        foreach (var driver in Drivers)
        {
            driver.Drive();
        }

        StepWithoutDrivers();
    }

    /// <summary>Whoever was told something keeps doing it.</summary>
    public void StepWithoutDrivers() => runtime.RunFrame(RoamingDriver.DeltaTime);

    public string NameOf(RoamingDriver driver) =>
        setup.Vehicles.GetVehicleOfType(Entities.Read<VehicleTypeIdentifier>(driver.Vehicle).Value)!.Name;

    public void Dispose()
    {
        session.Dispose();
        runtime.Dispose();
    }
}
