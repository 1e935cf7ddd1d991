using System.Numerics;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Brings a hand to where it shall be by bending the elbow and turning the arm. Out of reach, the arm points there.</summary>
/// <param name="top">The upper arm.</param>
/// <param name="mid">The forearm.</param>
/// <param name="low">The hand.</param>
/// <param name="effector">What the hand reaches for; it takes its rotation, too.</param>
public sealed class TwoBoneIKJob(Transform top, Transform mid, Transform low, Transform effector) : IPoseJob
{
    /// <summary>From 0, the arm as it was, to 1, the hand on its goal.</summary>
    public float Weight { get; set; } = 1;

    public void Process(float deltaTime)
    {
        if (Weight <= 0)
        {
            return;
        }

        var hand = low.Rotation;
        var (upper, fore) = (mid.Position - top.Position, low.Position - mid.Position);
        var reach = (low.Position - top.Position).Length();
        var wanted = (effector.Position - top.Position).Length();
        var bend = TriangleAngle(reach, upper, fore) - TriangleAngle(wanted, upper, fore);
        if (Vectors.Normalize(Vector3.Cross(upper, fore)) is var hinge && hinge != Vector3.Zero)
        {
            var bent = Quaternion.AboutAxis(hinge, bend * Scalar.RadiansToDegrees) * mid.Rotation;
            mid.Rotation = Quaternion.Between(mid.Rotation, bent, Weight);
        }

        var aimed = FromTo(low.Position - top.Position, effector.Position - top.Position) * top.Rotation;
        top.Rotation = Quaternion.Between(top.Rotation, aimed, Weight);
        low.Rotation = Quaternion.Between(hand, effector.Rotation, Weight);
    }

    /// <summary>The angle between two sides of a triangle whose third side has that length.</summary>
    private static float TriangleAngle(float length, Vector3 side1, Vector3 side2)
    {
        var cosine = (side1.LengthSquared() + side2.LengthSquared() - (length * length)) / (2 * side1.Length() * side2.Length());
        return MathF.Acos(float.IsNaN(cosine) ? 1 : Math.Clamp(cosine, -1, 1));
    }

    /// <summary>Parallel directions have no axis in common: nothing turns.</summary>
    private static Quaternion FromTo(Vector3 from, Vector3 to) =>
        Vector3.Cross(from, to).LengthSquared() > 1e-15f ? Quaternion.FromTo(from, to) : Quaternion.Identity;
}
