using System.Numerics;
using System.Text.Json.Serialization;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>What a vehicle met in this tick, and what it still suffers from it.</summary>
public struct VehicleCollisionStatus : IComponent
{
    public CollisionAgainstVehicle AgainstVehicle;
    public CollisionAgainstEnvironment AgainstEnvironment;

    /// <summary>The seconds left in which the vehicle can't be driven.</summary>
    public float StunTimer;

    /// <summary>The velocity at the end of the last tick.</summary>
    public Vector3 VelocityBeforeContact;

    /// <summary>The rotation at the end of the last tick.</summary>
    public Quaternion RotationBeforeContact;

    [JsonIgnore]
    public readonly bool IsStunned => StunTimer > 0;
}

/// <summary>The other vehicle that a vehicle touched in this tick.</summary>
public struct CollisionAgainstVehicle
{
    public Entity OtherVehicleEntity;
    public VehicleSizes OtherVehicleSize;

    /// <summary>How hard the other one is thrown back by vehicles of this one's size.</summary>
    public KnockBackLevels OtherVehicleKnockBackAgainstMe;

    // How fast each came towards the other.
    public float OtherVehicleSpeed;
    public float MySpeed;

    public Vector3 DirToCollidedVehicle;
    public Quaternion OtherVehicleRotation;

    /// <summary>The vehicle of the last tick's contact, which has had its effect.</summary>
    public Entity ResolvedVehicleEntity;

    [JsonIgnore]
    public readonly bool HasCollided => !OtherVehicleEntity.IsNull;

    [JsonIgnore]
    public readonly bool HasResolvedCollision => !ResolvedVehicleEntity.IsNull;
}

/// <summary>The part of the level that a vehicle touched in this tick.</summary>
public struct CollisionAgainstEnvironment
{
    public Entity EnvironmentEntity;

    /// <summary>Points out of the obstacle.</summary>
    public Vector3 Normal;

    public Vector3 MySpeed;
    public Quaternion MyRotation;

    /// <summary>The obstacle of the last tick's contact, which has had its effect.</summary>
    public Entity ResolvedEnvironmentEntity;

    [JsonIgnore]
    public readonly bool HasCollided => !EnvironmentEntity.IsNull;

    [JsonIgnore]
    public readonly bool HasResolvedCollision => !ResolvedEnvironmentEntity.IsNull;
}
