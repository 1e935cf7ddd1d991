using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What is heard of a vehicle.</summary>
public sealed class VehicleSoundTests : PresentationFixture
{
    [Fact]
    public void WhoComesWhileAVehicleJumpsOverABoostHearsOnlyTheNextOne()
    {
        Runtime.Content.AddCatalog(Path.Combine(AppContext.BaseDirectory, "content"));
        Runtime.Sounds.Load();
        RunFrame();
        var heard = new List<string>();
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
        entities.Add<VehicleMechanicsStatus>(vehicle);
        Jump(true);
        var exporter = new VehicleSoundExporter();
        exporter.Init(new SceneObject("Vehicle"), entities, vehicle, Session);
        exporter.OnCreate();
        Hear();
        Assert.Empty(heard);

        Jump(false);
        Hear();
        Jump(true);
        Hear();
        Assert.Equal(["driving.jump", "driving.boost"], heard);

        void Jump(bool isOn) => entities.Write<VehicleMechanicsStatus>(vehicle) =
            isOn ? new() { ActionState = VehicleMechanicsActionStates.Jump, PhysicsModifiers = 1 } : default;

        void Hear()
        {
            RunFrame();
            exporter.OnExport();
            Runtime.Sounds.Mix(new float[960]);
        }
    }
}
