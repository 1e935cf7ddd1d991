using System.Numerics;
using Zell.Clankers.Bench.Driving;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Flat ground without end, in a session of 30 steps a second, and the game's own vehicles on it.</summary>
public abstract class DrivingFixture : IDisposable
{
    protected const float DeltaTime = DrivingSession.DeltaTime;

    private readonly ErrorLog errors = new();
    private readonly DrivingSession driving = new();

    protected DrivingFixture()
    {
        AddBox(new Vector3(0, -0.5f, 0), new Vector3(2000, 1, 2000), new CollisionFilter((uint)PhysicsCategories.Level, ~0u));
    }

    protected IHcSession Session => driving.Session;

    protected EntityManager Entities => Session.EntityManager;

    protected PhysicsWorld Physics => Session.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;

    public void Dispose()
    {
        driving.Dispose();
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static T Load<T>(string key) where T : class => Runtime.Current.Content.Load<T>(key).Now();

    /// <summary>A vehicle that looks along z and has come to rest on its springs.</summary>
    protected Entity AddVehicle(string name)
    {
        var vehicle = driving.Add($"templates/vehicles/{name}", new Vector3(0, 1.2f, 0), Quaternion.Identity);
        Run(3);
        return vehicle;
    }

    protected Entity AddBox(Vector3 center, Vector3 size, CollisionFilter filter, bool isTrigger = false)
    {
        var entity = Entities.Create();
        Entities.Add(entity, new Translation { Value = center });
        Entities.Add(entity, new Rotation { Value = Quaternion.Identity });
        var collider = new Collider { Shapes = [ConvexShape.Box(size)], Filter = filter, IsTrigger = isTrigger };
        Entities.Add(entity, new PhysicsCollider { Value = collider });
        return entity;
    }

    /// <summary>Holds the controls of a vehicle for some time.</summary>
    protected void Drive(Entity vehicle, VehicleControl control, float seconds)
    {
        Entities.Write<VehicleControl>(vehicle) = control;
        Run(seconds);
    }

    protected void Run(float seconds)
    {
        for (var step = 0; step < (int)MathF.Round(seconds / DeltaTime); step++)
        {
            driving.Runtime.RunFrame(DeltaTime);
        }
    }

    /// <summary>Asks for actions in one tick, with all else released.</summary>
    protected void Press(Entity vehicle, PlayerInputActions actions)
    {
        Drive(vehicle, new VehicleControl { Actions = actions }, DeltaTime);
        Entities.Write<VehicleControl>(vehicle) = default;
    }

    protected Vector3 PositionOf(Entity vehicle) => Entities.Read<Translation>(vehicle).Value;

    protected Vector3 VelocityOf(Entity vehicle) => Entities.Read<PhysicsVelocity>(vehicle).Linear;

    protected VehicleMechanicsStatus StatusOf(Entity vehicle) => Entities.Read<VehicleMechanicsStatus>(vehicle);

    /// <summary>How far the vehicle turns to the right, whole turns included.</summary>
    protected float DegreesTurnedIn(float seconds, Entity vehicle)
    {
        var turned = 0f;
        var before = HeadingOf(vehicle);
        for (var step = 0; step < (int)MathF.Round(seconds / DeltaTime); step++)
        {
            Run(DeltaTime);
            var now = HeadingOf(vehicle);
            turned += Scalar.DeltaAngle(before, now);
            before = now;
        }

        return turned;
    }

    private float HeadingOf(Entity vehicle)
    {
        var forward = Entities.Read<Rotation>(vehicle).Value.Forward();
        return MathF.Atan2(forward.X, forward.Z) * Scalar.RadiansToDegrees;
    }
}
