using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Bots;

/// <summary>What is in the bot's way.</summary>
/// <param name="Entity">Null when the way is free.</param>
/// <param name="Height">From the ground on which the bot stands; infinite for what has no flat top.</param>
/// <param name="Distance">From the bot's bumper.</param>
/// <param name="Position">Where a whisker meets it.</param>
/// <param name="Normal">How it faces the bot.</param>
/// <param name="Fraction">How far along the whisker that is.</param>
public readonly record struct Obstacle(Entity Entity, float Height, float Distance, Vector3 Position, Vector3 Normal, float Fraction)
{
    public bool IsValid => !Entity.IsNull;
}

/// <summary>Three rays from the bot's bumper that feel for obstacles.</summary>
public sealed class Whiskers(Agent agent)
{
    private const int Count = 3;
    private const float SlopeOfGround = 0.2f;
    private const float DistanceOfGround = 0.5f;
    private const float Above = 10;

    private readonly List<RayHit> hits = new(5);
    private readonly (Vector3 From, Vector3 To)[] rays = new (Vector3, Vector3)[Count];

    /// <summary>How many of them touch something.</summary>
    public int HitCount { get; private set; }

    /// <summary>Where each of them was last, up to what it met.</summary>
    public ReadOnlySpan<(Vector3 From, Vector3 To)> Rays => rays;

    /// <summary>The length of the outer ones.</summary>
    public float Length { get; private set; }

    private CollisionFilter Filter =>
        new((uint)agent.profile!.navigationProfile.belongsTo, (uint)agent.profile.navigationProfile.collidesWith);

    public Obstacle Feel()
    {
        var profile = agent.profile!.navigationProfile;
        var heading = Vectors.Normalize(agent.velocity);
        var right = Vector3.Transform(Vector3.UnitX, agent.rotation);
        var spread = Scalar.Lerp(profile.whiskersAngle.X, profile.whiskersAngle.Y, Vector3.Dot(heading, right));
        Length = Scalar.Lerp(profile.whiskersLength.X, profile.whiskersLength.Y, agent.speed / agent.maxSpeed);
        HitCount = 0;
        var (relevance, nearest, start) = (float.NegativeInfinity, default(RayHit), Vector3.Zero);
        for (var whisker = 0; whisker < Count; whisker++)
        {
            var (from, way) = Place(whisker, spread);
            rays[whisker] = (from, from + way);
            if (!TryFindHit(from, way, out var hit))
            {
                continue;
            }

            HitCount++;
            rays[whisker].To = hit.Position;
            if (Vector3.Dot(Vectors.Normalize(way), heading) - hit.Fraction is var own && own > relevance)
            {
                (relevance, nearest, start) = (own, hit, from);
            }
        }

        return HitCount > 0 && MathF.Abs(nearest.Normal.Y) < SlopeOfGround && HeightOf(nearest) is > 0 and var height
            ? new Obstacle(
                nearest.Entity, height, Vector3.Distance(start, nearest.Position), nearest.Position, nearest.Normal, nearest.Fraction)
            : default;
    }

    /// <summary>The middle one reaches further.</summary>
    private (Vector3 From, Vector3 Way) Place(int whisker, float spread)
    {
        var bumper = new Vector3(Scalar.Lerp(agent.bounds.Min.X, agent.bounds.Max.X, whisker * 0.5f), 0, agent.bounds.Max.Z);
        var direction = Vector3.Transform(agent.direction, Quaternion.AboutAxis(Vector3.UnitY, (whisker - 1) * spread));
        return (agent.position + Vector3.Transform(bumper, agent.rotation), direction * (whisker == 1 ? Length * 1.33f : Length));
    }

    /// <summary>The ground and ramps are no obstacles, and neither is the bot's own vehicle.</summary>
    private bool TryFindHit(Vector3 from, Vector3 way, out RayHit found)
    {
        agent.Physics.RayCastAll(new RayInput(from, from + way, Filter), hits);
        foreach (var hit in hits)
        {
            if (hit.Entity != agent.TargetEntity && !agent.navigator!.TrySamplePositionOnNavmesh(hit.Position, DistanceOfGround, out _))
            {
                found = hit;
                return true;
            }
        }

        found = default;
        return false;
    }

    private float HeightOf(in RayHit hit)
    {
        var inside = hit.Position - (hit.Normal * 0.5f);
        return TryFindTop(inside + new Vector3(0, Above, 0), inside, out var top) && top.Normal.Y > 0.9f
            && TryFindTop(agent.position, agent.position - new Vector3(0, Above, 0), out var ground)
                ? top.Position.Y - ground.Position.Y
                : float.PositiveInfinity;
    }

    private bool TryFindTop(Vector3 from, Vector3 to, out RayHit found)
    {
        agent.Physics.RayCastAll(new RayInput(from, to, Filter), hits);
        foreach (var hit in hits)
        {
            if (hit.Entity != agent.TargetEntity)
            {
                found = hit;
                return true;
            }
        }

        found = default;
        return false;
    }
}
