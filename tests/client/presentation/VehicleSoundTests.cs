using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What is heard of a vehicle.</summary>
public sealed class VehicleSoundTests : PresentationFixture
{
    private readonly List<string> heard = [];
    private VehicleSoundExporter exporter = null!;

    [Fact]
    public void WhoComesWhileAVehicleJumpsOverABoostHearsOnlyTheNextOne()
    {
        var jump = new VehicleMechanicsStatus { ActionState = VehicleMechanicsActionStates.Jump, PhysicsModifiers = 1 };
        ListenToVehicle(jump);
        Hear(jump);
        Assert.Empty(heard);

        Hear(default);
        Hear(jump);
        Assert.Equal(["driving.jump", "driving.boost"], heard);
    }

    /// <summary>A client foretells what follows from the newest tick that it knows, and who comes late leaps ahead.</summary>
    [Fact]
    public void AtAServerOnlyThoseAreHeardJumpingWhoHaveNotJustDrivenOffALedge()
    {
        var entities = Session.EntityManager;
        entities.Add(entities.Create(), new HcNetClientTime { lastValidatedTick = 10, currentPredictionTick = 12 });
        ListenToVehicle(default);
        Hear(default);
        entities.Singleton<HcNetClientTime>() = new HcNetClientTime { lastValidatedTick = 16, currentPredictionTick = 20 };
        Hear(new VehicleMechanicsStatus { AirTimer = 10 * Step });
        Assert.Empty(heard);

        Hear(default);
        Hear(new VehicleMechanicsStatus { AirTimer = 5 * Step });
        Assert.Equal(["driving.jump"], heard);
    }

    /// <summary>A client still has the driver who hit the vehicle before, as a server doesn't tell who does now.</summary>
    [Fact]
    public void AHitByAnotherGadgetIsNotHeardAsTheOneBefore()
    {
        ListenToVehicle(default);
        var entities = Session.EntityManager;
        var driver = entities.Create();
        entities.Add(driver, new GadgetComponent { GadgetData = new GadgetData { Name = "rocket", StunnedDataId = 1 } });
        Stun(2);
        Assert.DoesNotContain("gadget.rocket-hit", heard);

        Stun(1);
        Assert.Contains("gadget.rocket-hit", heard);

        void Stun(int id)
        {
            entities.Write<StunnableComponent>(exporter.ExportEntity) =
                new StunnableComponent { CurrentStunnedStateId = id, StunnedTimer = 1, StunnedSourceEntity = driver };
            Hear(default);
        }
    }

    private void ListenToVehicle(in VehicleMechanicsStatus status)
    {
        Runtime.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        Runtime.Sounds.Load();
        RunFrame();
        Runtime.Sounds.Mixer!.Started += sound => heard.Add(sound.Name);
        var vehicle = AddCart(Red);
        var entities = Session.EntityManager;
        entities.Add(vehicle, new HealthComponent { MaxHealth = 1 });
        entities.Add<HcOwnedByPlayer>(vehicle);
        entities.Add<GadgetComponent>(vehicle);
        entities.Add<StunnableComponent>(vehicle);
        entities.Add<CollectorComponent>(vehicle);
        entities.Add<PhysicsVelocity>(vehicle);
        entities.Add<VehicleCollisionStatus>(vehicle);
        entities.Add(vehicle, status);
        exporter = new VehicleSoundExporter();
        exporter.Init(new SceneObject("Vehicle"), entities, vehicle, Session);
        exporter.OnCreate();
    }

    private void Hear(in VehicleMechanicsStatus status)
    {
        Session.EntityManager.Write<VehicleMechanicsStatus>(exporter.ExportEntity) = status;
        RunFrame();
        exporter.OnExport();
        Runtime.Sounds.Mix(new float[960]);
    }
}
