using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Keeps a camera above the ground of the level and in sight of what it follows: it goes round narrow things, rises over low ones,
/// comes closer for the others, and looks down from above when there is no room behind.
/// </summary>
public sealed class CameraWalls(IHcSession session)
{
    private const float DeepestGround = 14;

    /// <summary>So far outside the camera still looks over the edge of the ground.</summary>
    private const float Overhang = 2;

    /// <summary>How much higher the camera stands when it has come all the way.</summary>
    private const float SteepHeight = 3;

    /// <summary>Closer than that the picture would turn over. A vehicle with its back to a wall has the camera above the wall.</summary>
    private const float ClosestReach = 0.3f;

    /// <summary>About the seconds in which the camera gives way to what hides the view: a passing pole hardly moves it.</summary>
    private const float GiveWayTime = 0.15f;

    private const float ReturnTime = 0.5f;

    private const float ClearingTime = 0.06f;

    /// <summary>Half of what a wall must leave free at the camera: what stands before its near edge fills the picture.</summary>
    private const float HalfWidth = 1.2f;

    /// <summary>As wide as what one wants to see of a vehicle.</summary>
    private const float SightRadius = 0.7f;

    private static readonly Vector3 AboveGround = new(0, SightRadius, 0);

    private static readonly CollisionFilter Level = new((uint)PhysicsCategories.Everything, (uint)PhysicsCategories.Level);

    private static readonly Collider Sight = Collider.Sphere(Vector3.Zero, SightRadius, Level);

    /// <summary>The ways out, the one that changes the picture least first: metres up, and degrees round what is followed.</summary>
    private static readonly (float Rise, float Swing)[] Ways =
    [
        (0, 0), (0, 10), (0, 20), (1.5f, 0), (0, 32), (3, 0), (1.5f, 32), (4.5f, 0), (3, 45),
    ];

    private float sight = 1;
    private float sightSpeed;
    private float rise;
    private float riseSpeed;
    private float swing;
    private float swingSpeed;
    private float clearingSpeed;

    /// <summary>How far the level has to give way, from 0 to 1: the camera can't always be fast enough.</summary>
    public float Clearing { get; private set; }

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

        var way = FindWay(physics, followed, wanted.Position);

        // Who drives from a wall through an arch has the camera come down before it, not fly through it.
        var returnTime = Clearing > 0 ? GiveWayTime : ReturnTime;
        sight = Smoothing.Damp(sight, way.Sight, ref sightSpeed, way.Sight < sight ? GiveWayTime : returnTime, deltaTime);
        rise = Smoothing.Damp(rise, way.Rise, ref riseSpeed, way.Rise > rise ? GiveWayTime : returnTime, deltaTime);
        var swingTime = MathF.Abs(way.Swing) > MathF.Abs(swing) ? GiveWayTime : returnTime;
        swing = Smoothing.Damp(swing, way.Swing, ref swingSpeed, swingTime, deltaTime);
        var reach = MathF.Min(sight, ReachOverGround(physics, followed, SwingRound(followed, wanted.Position, swing)));
        var kept = reach > 0.999f && rise < 0.001f && MathF.Abs(swing) < 0.01f
            ? wanted
            : Move(followed, wanted, MathF.Max(ClosestReach, reach));
        var isHidden = physics.ColliderCast(Sight, followed + AboveGround, kept.Position, out _) || FreeShare(physics, followed, kept.Position) < 1;
        Clearing = Smoothing.Damp(Clearing, isHidden ? 1 : 0, ref clearingSpeed, ClearingTime, deltaTime);
        Clearing = Clearing < 0.05f && !isHidden ? 0 : Clearing;
        return kept;
    }

    private static Vector3 SwingRound(Vector3 followed, Vector3 eye, float degrees) =>
        followed + Vector3.Transform(eye - followed, Quaternion.AboutAxis(Vector3.UnitY, degrees));

    /// <summary>The least that gives the camera a free sight, or else the share of the way to it on which nothing stands.</summary>
    private (float Sight, float Rise, float Swing) FindWay(PhysicsWorld physics, Vector3 followed, Vector3 eye)
    {
        var nearest = 1f;

        // Who has begun to go round one side goes on there.
        var side = swing < 0 ? -1 : 1;
        foreach (var (higher, degrees) in Ways)
        {
            for (var turn = 0; turn < (degrees == 0 ? 1 : 2); turn++)
            {
                var round = degrees * (turn == 0 ? side : -side);
                var free = FreeShare(physics, followed, SwingRound(followed, eye, round) + new Vector3(0, higher, 0));
                if (free == 1)
                {
                    return (1, higher, round);
                }

                nearest = round == 0 ? MathF.Min(nearest, free) : nearest;
            }
        }

        return (nearest * 0.9f, 0, 0);
    }

    /// <summary>How far the sight is free, as wide as the camera's near edge.</summary>
    private static float FreeShare(PhysicsWorld physics, Vector3 followed, Vector3 eye)
    {
        var back = eye - followed;
        var aside = Vector3.Normalize(new Vector3(back.Z, 0, -back.X)) * HalfWidth;
        var free = 1f;
        for (var ray = -1; ray <= 1; ray++)
        {
            if (physics.RayCast(new RayInput(followed, eye + (aside * ray), Level), out var hit))
            {
                free = MathF.Min(free, hit.Fraction);
            }
        }

        return free;
    }

    /// <summary>The share of the way to the camera that lies above the level, or so little beyond that nobody sees its edge.</summary>
    private static float ReachOverGround(PhysicsWorld physics, Vector3 followed, Vector3 eye)
    {
        var back = new Vector3(eye.X - followed.X, 0, eye.Z - followed.Z);
        var beyond = back * (Overhang / MathF.Max(back.Length(), Overhang));
        eye -= beyond;
        back -= beyond;
        if (IsOverGround(physics, eye))
        {
            return 1;
        }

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

        return ((back * inside) + beyond).Length() / MathF.Max((back + beyond).Length(), 1e-3f);
    }

    private static bool IsOverGround(PhysicsWorld physics, Vector3 place) =>
        physics.RayCast(new RayInput(place, place - new Vector3(0, DeepestGround, 0), Level), out _);

    private CameraState Move(Vector3 followed, in CameraState wanted, float reach)
    {
        var way = SwingRound(followed, wanted.Position, swing) - followed;
        var eye = followed + new Vector3(way.X * reach, way.Y + rise + ((1 - reach) * SteepHeight), way.Z * reach);

        // What is looked at comes closer along with the camera, or the vehicle would leave the picture.
        var ahead = wanted.Position + (Vector3.Transform(Vector3.UnitZ, wanted.Rotation) * (way.Length() * 2));
        var aim = Vector3.Lerp(followed, ahead, reach / (1 + (rise * 0.15f) + (MathF.Abs(swing) * 0.02f)));
        return wanted with { Position = eye, Rotation = Quaternion.LookRotation(aim - eye, Vector3.UnitY) };
    }
}
