using System.Numerics;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Turns a head to look at something.</summary>
/// <param name="joint">The head.</param>
/// <param name="target">What it looks at.</param>
/// <param name="axis">The way in which the head looks, in its own space.</param>
/// <param name="minAngle">In degrees, as <paramref name="maxAngle"/>.</param>
/// <param name="maxAngle">So far it turns at most.</param>
public sealed class LookAtJob(Transform joint, Transform target, Vector3 axis, float minAngle, float maxAngle) : IPoseJob
{
    /// <summary>From 0, as it was, to 1.</summary>
    public float Weight { get; set; } = 1;

    public void Process(float deltaTime)
    {
        if (Weight <= 0)
        {
            return;
        }

        var looks = Vector3.Transform(axis, joint.Rotation);
        var wanted = target.Position - joint.Position;
        var about = Vectors.Normalize(Vector3.Cross(looks, wanted));
        var size = MathF.Sqrt(looks.LengthSquared() * wanted.LengthSquared());
        if (about == Vector3.Zero || size < 1e-15f)
        {
            return;
        }

        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(looks, wanted) / size, -1, 1)) * Scalar.RadiansToDegrees;
        var turned = Quaternion.AboutAxis(about, Math.Clamp(angle, minAngle, maxAngle)) * joint.Rotation;
        joint.Rotation = Quaternion.Between(joint.Rotation, turned, Weight);
    }
}
