using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Moves along the line to somebody. Between the two distances it goes on with what it did.</summary>
public abstract class AutoChase : AutoBehaviour
{
    public float minDistance;

    public float maxDistance;

    public float speed = 1;

    public Transform? target;

    private float curSpeed;

    protected abstract float NearSpeed { get; }

    protected abstract float FarSpeed { get; }

    /// <summary>1 towards the target, -1 away from it.</summary>
    protected abstract float Way { get; }

    protected void Start(Transform newTarget, float newSpeed)
    {
        (target, speed) = (newTarget, newSpeed);
        StartAction();
    }

    protected override void OnStart()
    {
        if (minDistance > maxDistance)
        {
            (minDistance, maxDistance) = (maxDistance, minDistance);
        }
    }

    protected override void OnUpdate()
    {
        if (!active || target is not { Owner.IsAlive: true })
        {
            return;
        }

        var way = target.Position - Transform.Position;
        var distance = way.LengthSquared();
        curSpeed = IsNear(distance) ? NearSpeed : distance > maxDistance * maxDistance ? FarSpeed : curSpeed;
        Transform.Rotation = Quaternion.LookRotation(way);
        Transform.Position += Vectors.Normalize(way) * (Way * curSpeed * Runtime.Current.Time.DeltaTime);
    }

    protected virtual bool IsNear(float squaredDistance) => squaredDistance < minDistance * minDistance;
}

/// <summary>Follows somebody who is too far away, until near enough.</summary>
public sealed class AutoFollow : AutoChase
{
    protected override float NearSpeed => 0;

    protected override float FarSpeed => speed;

    protected override float Way => 1;

    public void StartToFollow(Transform newTarget, float newSpeed) => Start(newTarget, newSpeed);

    protected override bool IsNear(float squaredDistance) => squaredDistance <= minDistance * minDistance;
}

/// <summary>Flees from somebody who comes too near, until far enough.</summary>
public sealed class AutoEvade : AutoChase
{
    protected override float NearSpeed => speed;

    protected override float FarSpeed => 0;

    protected override float Way => -1;

    public void StartToEvade(Transform newTarget, float newSpeed) => Start(newTarget, newSpeed);
}
