using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Holds a part of a vehicle level about one axis, as far as it can turn.</summary>
public sealed class TankBodyStabilizer : Behaviour
{
    public Transform bodyToStabilize = null!;

    /// <summary>In degrees to either side.</summary>
    public float maxAngle = 45;

    public Vector3 axis = Vector3.UnitX;

    protected override void OnLateUpdate()
    {
        var rotation = bodyToStabilize.Rotation;
        var up = bodyToStabilize.Up;
        var side = up.Y >= 0 ? 1 : -1;
        var forward = Vectors.Normalize(Vectors.ProjectOnPlane(bodyToStabilize.Forward * side, Vector3.UnitY));
        var goal = Quaternion.LookRotation(forward, Vector3.Cross(forward, Vector3.Transform(axis, rotation)));
        var direction = Vector3.Dot(forward, -up) >= 0 ? 1 : -1;
        var angle = Scalar.Clamp(direction * Quaternion.Angle(rotation, goal), -maxAngle, maxAngle);
        bodyToStabilize.LocalRotation = Quaternion.FromEuler(axis * angle) * bodyToStabilize.LocalRotation;
    }
}
