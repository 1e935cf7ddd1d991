using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Keeps a camera above the ground of the level and in sight of what it follows: it rises over low things, comes closer for high
/// ones, and looks down from above when there is no room behind.
/// </summary>
public sealed class CameraWalls(IHcSession session)
{
    private const float DeepestGround = 14;

    /// <summary>How much higher the camera stands when it has come all the way.</summary>
    private const float SteepHeight = 3;

    /// <summary>Closer than that the picture would turn over. A vehicle with its back to a wall has the camera above the wall.</summary>
    private const float ClosestReach = 0.3f;

    /// <summary>About the seconds in which the camera gives way to what hides the view: a passing pole hardly moves it.</summary>
    private const float GiveWayTime = 0.15f;

    private const float ReturnTime = 0.5f;

    private static readonly CollisionFilter Level = new((uint)PhysicsCategories.Everything, (uint)PhysicsCategories.Level);
    private static readonly Vector3[] Rises = [Vector3.Zero, new(0, 1.5f, 0), new(0, 3, 0), new(0, 4.5f, 0)];

    private float sight = 1;
    private float sightSpeed;
    private float rise;
    private float riseSpeed;

    /// <summary>Whether something of the level stands on the way from a place.</summary>
    public bool Hides(Vector3 from, Vector3 way) => session.IsInitialised
        && session.SimulationWorld.Find<PhysicsBuildSystem>() is { PhysicsWorld: var physics } && physics.RayCast(new RayInput(from, from + way, Level), out _);

    /// <param name="followed">What the camera follows.</param>
    /// <param name="wanted">Where the camera would be without walls.</param>
    /// <param name="deltaTime">The seconds since the last frame.</param>
    public CameraState Keep(Vector3 followed, in CameraState wanted, float deltaTime)
    {
        if (!session.IsInitialised || session.SimulationWorld.Find<PhysicsBuildSystem>() is not { PhysicsWorld: var physics })
        {
            return wanted;
        }

        var (freeSight, neededRise) = FindSight(physics, followed, wanted.Position);
        sight = Smoothing.Damp(sight, freeSight, ref sightSpeed, freeSight < sight ? GiveWayTime : ReturnTime, deltaTime);
        rise = Smoothing.Damp(rise, neededRise, ref riseSpeed, neededRise > rise ? GiveWayTime : ReturnTime, deltaTime);
        var reach = MathF.Min(sight, ReachOverGround(physics, followed, wanted.Position));
        return reach > 0.999f && rise < 0.001f ? wanted : Move(followed, wanted, MathF.Max(ClosestReach, reach), rise);
    }

    /// <summary>The share of the way to the camera on which nothing stands, once the camera has risen as far as that helps.</summary>
    private static (float Sight, float Rise) FindSight(PhysicsWorld physics, Vector3 followed, Vector3 eye)
    {
        var nearest = 1f;
        foreach (var higher in Rises)
        {
            if (!physics.RayCast(new RayInput(followed, eye + higher, Level), out var hit))
            {
                return (1, higher.Y);
            }

            nearest = MathF.Min(nearest, hit.Fraction);
        }

        return (nearest * 0.9f, 0);
    }

    /// <summary>The share of the way to the camera that lies above the level.</summary>
    private static float ReachOverGround(PhysicsWorld physics, Vector3 followed, Vector3 eye)
    {
        if (IsOverGround(physics, eye))
        {
            return 1;
        }

        var back = new Vector3(eye.X - followed.X, 0, eye.Z - followed.Z);
        var (inside, outside) = (0f, 1f);
        for (var step = 0; step < 7; step++)
        {
            var middle = (inside + outside) / 2;
            if (IsOverGround(physics, eye - (back * (1 - middle))))
            {
                inside = middle;
            }
            else
            {
                outside = middle;
            }
        }

        return inside;
    }

    private static bool IsOverGround(PhysicsWorld physics, Vector3 place) =>
        physics.RayCast(new RayInput(place, place - new Vector3(0, DeepestGround, 0), Level), out _);

    private static CameraState Move(Vector3 followed, in CameraState wanted, float reach, float rise)
    {
        var way = wanted.Position - followed;
        var eye = followed + new Vector3(way.X * reach, way.Y + rise + ((1 - reach) * SteepHeight), way.Z * reach);

        // What is looked at comes closer along with the camera, or the vehicle would leave the picture.
        var ahead = wanted.Position + (Vector3.Transform(Vector3.UnitZ, wanted.Rotation) * (way.Length() * 2));
        var aim = Vector3.Lerp(followed, ahead, reach / (1 + (rise * 0.15f)));
        return wanted with { Position = eye, Rotation = Quaternion.LookRotation(aim - eye, Vector3.UnitY) };
    }
}
