using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>The game's vehicles with their gadgets, on flat ground and without players.</summary>
public abstract class BattleFixture : DrivingFixture
{
    protected BattleFixture()
    {
        foreach (var projectile in new[] { "pellet", "rocket", "burst" })
        {
            Load<HcSerializedPrefab>($"templates/projectiles/{projectile}").LoadIntoWorld(Session.SimulationWorld);
        }

        new StunnedStatesTableState(Load<StunnedStateConfigurationCollection>("data/stuns/all")).InitState(Session);
        Session.QueueWorldModifier((_, context) =>
        {
            context.RequestSystem<ProjectileSpawnSystem>();
            context.RequestSystem<ProjectileUpdateSystem>();
            context.RequestSystem<ExplosionSystem>();
            context.RequestSystem<GadgetSystem>();
            context.RequestSystem<StunnedTargetSystem>();
            context.RequestSystem<ImpulseSystem>();
        });
        Run(DeltaTime);
    }

    protected int ProjectileCount => Entities.Query<ProjectileComponent>().Count;

    /// <summary>A vehicle on its springs, with an owner of its own.</summary>
    protected Entity AddVehicle(string name, float x, float z, float heading = 0)
    {
        var template = Load<HcSerializedPrefab>($"templates/vehicles/{name}").LoadIntoWorld(Session.SimulationWorld)[0];
        var vehicle = Entities.Instantiate(template);
        var restHeight = -Entities.Read<VehicleMechanicsData>(vehicle).Movement.SpawnPositionAnchor.Y;
        Entities.Write<Translation>(vehicle).Value = new Vector3(x, restHeight, z);
        Entities.Write<HcOwnedByPlayer>(vehicle).playerId = vehicle.Index;
        Entities.Write<Rotation>(vehicle).Value = Quaternion.CreateFromAxisAngle(Vector3.UnitY, heading * MathF.PI / 180);
        return vehicle;
    }

    /// <summary>Lets another gadget stand on a vehicle.</summary>
    protected void Mount(string gadget, Entity vehicle) =>
        Entities.Write<GadgetComponent>(vehicle).GadgetData = Load<GadgetConfiguration>($"data/gadgets/{gadget}").ToGadgetData();

    protected float DamageOf(Entity vehicle) => Entities.Read<HealthComponent>(vehicle).DamagePendingToApply;
}
