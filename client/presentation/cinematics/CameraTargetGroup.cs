using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Several things that a camera shall show together.</summary>
public sealed class CameraTargetGroup : Behaviour
{
    private readonly List<(Transform Target, float Weight, float Radius)> members = [];

    public int Count => members.Count;

    public void Clear() => members.Clear();

    /// <param name="target">What is shown.</param>
    /// <param name="weight">How much it draws the middle of the picture to itself.</param>
    /// <param name="radius">How much room it needs.</param>
    public void Add(Transform target, float weight, float radius) => members.Add((target, weight, radius));

    /// <summary>The weighted middle, how far the members reach from it, and the way from the first to the last of them.</summary>
    internal (Vector3 Centre, float Radius, Vector3 Way) Measure()
    {
        var (sum, weight) = (Vector3.Zero, 0f);
        foreach (var member in members)
        {
            sum += member.Target.Position * member.Weight;
            weight += member.Weight;
        }

        var centre = weight > 0 ? sum / weight : sum;
        var radius = 0f;
        foreach (var member in members)
        {
            radius = MathF.Max(radius, Vector3.Distance(centre, member.Target.Position) + member.Radius);
        }

        return (centre, radius, members.Count > 0 ? members[^1].Target.Position - members[0].Target.Position : Vector3.Zero);
    }
}

/// <summary>Looks over the first of a group to the last, from so far that all are in the picture.</summary>
public sealed class GroupCamera : VirtualCamera
{
    private Vector3 direction = Vector3.UnitZ;
    private CameraState smooth;

    public CameraTargetGroup? Group { get; set; }

    public float Height { get; set; } = 0.4f;

    public override bool HasTarget => Group.OrNull() is { Count: > 1 };

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        if (Group.OrNull() is not { Count: > 0 } group)
        {
            return;
        }

        var (centre, radius, way) = group.Measure();
        direction = Vectors.Normalize(way with { Y = 0 }, direction);
        var distance = MathF.Max(9, radius / MathF.Tan(FieldOfView * 0.5f * Scalar.DegreesToRadians));
        var eye = centre - (direction * distance) + (worldUp * (Height * distance));
        var goal = new CameraState(eye, Quaternion.LookRotation(centre + worldUp - eye, worldUp), FieldOfView);
        var share = deltaTime > 0 ? 1 - MathF.Exp(-4 * deltaTime) : 1;
        smooth = new CameraState(Vector3.Lerp(smooth.Position, goal.Position, share), Quaternion.Between(smooth.Rotation, goal.Rotation, share), FieldOfView);
        State = smooth;
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime) => UpdateState(worldUp, deltaTime: 0);
}
