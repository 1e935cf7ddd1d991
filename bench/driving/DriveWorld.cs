/*
 * Sets up hilly ground, six vehicles and sixty props in a DrivingSession and measures what a
 * predicted tick of them costs. The constructor builds the world, runs one frame and then 300
 * steered ticks, so that Measure starts from a world in motion. Measure lets PredictionWindow save
 * that state, put it back between laps and call Drive before each tick. Drive works from the tick
 * number and the present poses, so a lap that starts again gets the same targets again.
 */
using System.Collections.Immutable;
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Driving;

/// <summary>The game's vehicles, driving among its props over hills.</summary>
internal sealed class DriveWorld : IDisposable
{
    /// <summary>
    /// 100 by 100 cells of two triangles make the 20,000 that the scenario's summary promises. At 2
    /// units a cell the ground reaches from -100 to 100 on both axes.
    /// </summary>
    private const int Cells = 100;
    private const float CellSize = 2;

    /// <summary>Then the props lie, and the vehicles have come to speed.</summary>
    private const int TicksUntilAllMove = 300;

    private const int TicksInLap = 300;
    /// <summary>
    /// Two seconds at 30 ticks a second. A lap of 300 ticks holds five whole legs.
    /// </summary>
    private const int TicksOfLeg = 60;

    private static readonly string[] VehicleNames = ["buggy", "scout", "racer", "hauler", "dozer", "buggy"];
    private static readonly string[] PropNames = ["ball", "crate", "drum", "crate"];

    private readonly DrivingSession driving = new();
    private readonly HcSession session;
    private readonly List<Entity> vehicles = [];

    public DriveWorld()
    {
        session = driving.Session;
        AddGround();
        AddVehicles();
        AddProps();
        // One whole frame of the runtime comes first. The loop then updates the prediction group
        // alone, which is also what PredictionWindow measures.
        driving.Runtime.RunFrame(DrivingSession.DeltaTime);
        for (var tick = 1; tick <= TicksUntilAllMove; tick++)
        {
            Drive(tick);
            session.SimulationWorld.System<HcNetEntityPredictionGroup>().Update();
        }
    }

    /// <summary>Measures the ticks that follow.</summary>
    public void Measure()
    {
        // The hills go no lower than 3.8 below zero, the sum of the two amplitudes in HeightAt, so
        // a vehicle under -10 is no longer on the ground.
        if (vehicles.Exists(vehicle => session.EntityManager.Read<Translation>(vehicle).Value.Y < -10))
        {
            throw new InvalidOperationException("A vehicle has fallen off the level. What would be measured is no driving.");
        }

        var window = new PredictionWindow(session);
        window.Save();
        // PredictionWindow counts from 0 at the saved state. The offset carries on the legs of the
        // constructor's ticks: counts 0 to 299 become ticks 300 to 599, legs 5 to 9.
        window.Measure(TicksInLap, count => Drive(TicksUntilAllMove + count));
    }

    public void Dispose() => driving.Dispose();

    /// <summary>
    /// Sets full throttle and a fresh steering value for the coming tick, so it must run before the
    /// update. Adding the index to the leg sends the vehicles to different targets at the same
    /// time: at tick 130 the first is on leg 2, the second on leg 3.
    /// </summary>
    private void Drive(int tick)
    {
        for (var index = 0; index < vehicles.Count; index++)
        {
            session.EntityManager.Write<VehicleControl>(vehicles[index]) = new VehicleControl
            {
                Throttle = 1,
                Steering = SteerTo(TargetOf((tick / TicksOfLeg) + index), vehicles[index]),
            };
        }
    }

    /// <summary>Leads the vehicles to and fro between the hills, so that they meet each other and the props.</summary>
    private static Vector3 TargetOf(int leg) =>
        Vector3.Transform(new Vector3(0, 0, 40), Quaternion.CreateFromAxisAngle(Vector3.UnitY, leg * 2.5f));

    /// <summary>
    /// Takes the pose from the physics body, not from Translation and Rotation. The dot product is
    /// the sine of the angle by which the target lies to the side; doubled and clamped, it gives
    /// full steering from 30 degrees on, as 0.5 * 2 = 1.
    /// </summary>
    private float SteerTo(Vector3 target, Entity vehicle)
    {
        var physics = session.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
        var pose = physics.Bodies[session.EntityManager.Read<HcRigidbodyIndex>(vehicle).index].Pose;
        var right = Vector3.Transform(Vector3.UnitX, pose.Rotation);
        return Math.Clamp(Vector3.Dot(right, Vector3.Normalize(target - pose.Position)) * 2, -1, 1);
    }

    private void AddGround()
    {
        var vertices = ImmutableArray.CreateBuilder<Vector3>();
        var indices = ImmutableArray.CreateBuilder<int>();
        for (var row = 0; row <= Cells; row++)
        {
            for (var column = 0; column <= Cells; column++)
            {
                var (x, z) = ((column - (Cells / 2)) * CellSize, (row - (Cells / 2)) * CellSize);
                vertices.Add(new Vector3(x, HeightAt(x, z), z));
                // The last row and column add only vertices, as no cell begins there.
                if (row < Cells && column < Cells)
                {
                    var corner = (row * (Cells + 1)) + column;
                    var next = corner + Cells + 1;
                    // Both triangles run the same way round, with their normals up. Cell 0 has
                    // corner 0 and next 101, which gives 0, 101, 1 and 1, 101, 102.
                    indices.AddRange(corner, next, corner + 1, corner + 1, next, next + 1);
                }
            }
        }

        var ground = session.EntityManager.Create();
        session.EntityManager.Add<Translation>(ground);
        session.EntityManager.Add(ground, new Rotation { Value = Quaternion.Identity });
        session.EntityManager.Add(ground, new PhysicsCollider
        {
            Value = new Collider
            {
                Mesh = new TriangleMesh(vertices.ToImmutable(), indices.ToImmutable()),
                Filter = new CollisionFilter((uint)PhysicsCategories.Level, (uint)PhysicsCategories.Everything),
            },
        });
    }

    /// <summary>Flat where the props lie, hills around.</summary>
    private static float HeightAt(float x, float z)
    {
        // Rises from 0 at 30 units from the centre to 1 at 55, and the next line smooths it so
        // that the hills begin and level off without an edge. At 42.5 units rise is 0.5 and the
        // waves have half their height.
        var rise = Math.Clamp((new Vector2(x, z).Length() - 30) / 25, 0, 1);
        return rise * rise * (3 - (2 * rise)) * ((2.2f * MathF.Sin(x * 0.28f)) + (1.6f * MathF.Sin(z * 0.38f)));
    }

    private void AddVehicles()
    {
        for (var index = 0; index < VehicleNames.Length; index++)
        {
            // Sixty degrees apart on a circle of radius 16. The same turn places and rotates a
            // vehicle, so all six stand alike towards the centre.
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, index * MathF.Tau / VehicleNames.Length);
            vehicles.Add(driving.Add($"templates/vehicles/{VehicleNames[index]}", Vector3.Transform(new Vector3(0, 1.5f, 16), turn), turn));
        }
    }

    private void AddProps()
    {
        for (var index = 0; index < 15; index++)
        {
            // Three stacks of five crates. Integer division picks the stack and the remainder the
            // height: index 7 stands at x = 0 and y = 2.8.
            driving.Add("templates/props/crate", new Vector3((index / 5 * 3) - 3, 0.6f + (index % 5 * 1.1f), -10), Quaternion.Identity);
        }

        for (var index = 0; index < 45; index++)
        {
            // Rows of ten, 2.4 apart, the fifth only half full. The division index / 10 is whole
            // before the float comes in, so index 23 gets x = -3.8 and z = -0.2.
            var place = new Vector3((index % 10 * 2.4f) - 11, 1.5f, (index / 10 * 2.4f) - 5);
            driving.Add($"templates/props/{PropNames[index % PropNames.Length]}", place, Quaternion.Identity);
        }
    }
}
