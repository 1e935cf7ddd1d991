using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>How a vehicle moves, for everything on it that sways, tilts or slops.</summary>
public struct VehicleMotionData
{
    /// <summary>In the vehicle's own space.</summary>
    public Vector3 LocalVelocity;

    /// <summary>A second, in the vehicle's own space.</summary>
    public Vector3 LocalAcceleration;

    public Vector3 AngularVelocity;

    /// <summary>A second.</summary>
    public Vector3 AngularAcceleration;

    /// <summary>The speed along the vehicle as a share of its top speed; it may go beyond 1.</summary>
    public float ForwardVelocityPercent;

    public static VehicleMotionData Lerp(in VehicleMotionData from, in VehicleMotionData to, float amount) => new()
    {
        LocalVelocity = Vectors.Lerp(from.LocalVelocity, to.LocalVelocity, amount),
        LocalAcceleration = Vectors.Lerp(from.LocalAcceleration, to.LocalAcceleration, amount),
        AngularVelocity = Vectors.Lerp(from.AngularVelocity, to.AngularVelocity, amount),
        AngularAcceleration = Vectors.Lerp(from.AngularAcceleration, to.AngularAcceleration, amount),
        ForwardVelocityPercent = Scalar.Lerp(from.ForwardVelocityPercent, to.ForwardVelocityPercent, amount),
    };
}

/// <summary>A part of a vehicle that follows the vehicle's motion. It is told in every frame, before its own update.</summary>
public abstract class VehicleMotionReceiver : Behaviour
{
    public abstract void ReceiveMotionData(in VehicleMotionData motionData);
}
