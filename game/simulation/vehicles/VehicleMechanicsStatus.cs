using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>What a vehicle remembers of its driving from tick to tick, besides the motion of its body.</summary>
public struct VehicleMechanicsStatus : IComponent
{
    /// <summary>The spin that steering chose in this tick.</summary>
    public Vector3 SteeringAngularVelocity;

    /// <summary>The acceleration by throttle and brakes in this tick.</summary>
    public Vector3 ThrottleForce;

    /// <summary>The acceleration in this tick that keeps the vehicle from sliding sideways.</summary>
    public Vector3 LateralFrictionForce;

    public VehicleMechanicsActionStates ActionState;

    /// <summary>The seconds left in the action.</summary>
    public float ActionTime;

    /// <summary>The spin of the action, in the vehicle's own space.</summary>
    public Vector3 ActionSpinAxis;

    /// <summary>Where the vehicle shall look when the spin ends.</summary>
    public Vector3 ActionSpinTarget;

    /// <summary>The seconds left in which no action is listened to.</summary>
    public float DontListenActionsTimer;

    /// <summary>The seconds since the vehicle left the ground.</summary>
    public float AirTimer;

    /// <summary>The direction in which the vehicle was last driven: -1, 0 or 1.</summary>
    public float ThrottleDirection;

    /// <summary>The seconds left before the vehicle, stopped by its own brake, sets off the other way.</summary>
    public float AutoBrakeTimer;

    /// <summary>Follows the slope of the ground smoothly. Its length is not quite 1.</summary>
    public Vector3 GroundNormal;

    public float NumWheelsOnGroundPercent;

    /// <summary>Whether at least half of the springs reach the ground.</summary>
    public bool IsOnGround;

    /// <summary>The modifiers that this tick asks for, as bits. They act in the next.</summary>
    public uint PhysicsModifiersToAdd;

    /// <summary>The modifiers that act in this tick, as bits.</summary>
    public uint PhysicsModifiers;
}

/// <summary>What a vehicle does besides driving.</summary>
public enum VehicleMechanicsActionStates
{
    None = 0,
    Jump = 1,
    Turn180Jump = 2,
    Turn90RightJump = 3,
    Turn90LeftJump = 4,

    /// <summary>The spin that ends a turn jump. Nothing can be added to it.</summary>
    AirSpinExecution = 5,

    /// <summary>A spin that the driver began in the air and may go on with.</summary>
    AirSpinExecutionAccumulative = 6,

    Drift = 7,
}
