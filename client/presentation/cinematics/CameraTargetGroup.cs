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

    /// <summary>The weighted middle, the place of the first member and the room that it needs, and the way from there to the last one.</summary>
    internal (Vector3 Centre, Vector3 First, float Radius, Vector3 Way) Measure()
    {
        var (sum, weight) = (Vector3.Zero, 0f);
        foreach (var member in members)
        {
            sum += member.Target.Position * member.Weight;
            weight += member.Weight;
        }

        var (first, _, radius) = members[0];
        return (weight > 0 ? sum / weight : sum, first.Position, radius, members[^1].Target.Position - first.Position);
    }
}

/// <summary>Stands behind the first of a group and looks over it to the others, however far they are.</summary>
public sealed class GroupCamera : VirtualCamera
{
    private Vector3 direction = Vector3.UnitZ;
    private CameraState smooth;

    public CameraTargetGroup? Group { get; set; }

    /// <summary>How steeply it looks down on the first one.</summary>
    public float Height { get; set; } = 0.5f;

    public override bool HasTarget => Group.OrNull() is { Count: > 1 };

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        if (Group.OrNull() is not { Count: > 0 } group)
        {
            return;
        }

        var (centre, first, radius, way) = group.Measure();
        direction = Vectors.Normalize(way with { Y = 0 }, direction);
        var distance = radius / MathF.Tan(FieldOfView * 0.5f * Scalar.DegreesToRadians);
        var eye = first - (direction * distance) + (worldUp * (Height * distance));
        var goal = new CameraState(eye, Quaternion.LookRotation(centre + worldUp - eye, worldUp), FieldOfView);
        var share = deltaTime > 0 ? 1 - MathF.Exp(-4 * deltaTime) : 1;
        smooth = new CameraState(Vector3.Lerp(smooth.Position, goal.Position, share), Quaternion.Between(smooth.Rotation, goal.Rotation, share), FieldOfView);
        State = smooth;
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime) => UpdateState(worldUp, deltaTime: 0);
}
