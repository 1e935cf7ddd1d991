using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>The way of a coin from state to state.</summary>
public static class CollectableLogic
{
    /// <summary>The seconds in which nobody can take a coin that was dropped.</summary>
    public const float DroppedTimer = 2;

    public const float DroppedBackForce = 15;
    public const float DroppedUpForce = 12;

    /// <summary>The seconds until a delivered coin is gone.</summary>
    public const float DepositTimer = 2;

    private const float HeapRadius = 0.8f;

    /// <summary>Between a coin and the next, in degrees: however many there are, no two get the same.</summary>
    private const float HeapAngle = 137.5f;

    /// <summary>Lets time pass, and tells whether it is up.</summary>
    public static bool UpdateTimer(ref CollectableComponent collectable, float deltaTime)
    {
        if (collectable.timer > 0)
        {
            collectable.timer -= deltaTime;
        }

        return collectable.timer <= 0;
    }

    public static void Collect(ref CollectableComponent collectable, Entity collector)
    {
        collectable.state = CollectableState.Collected;
        collectable.collectorEntity.entity = collector;
    }

    public static void Deposit(ref CollectableComponent collectable, Entity dropZone)
    {
        collectable.state = CollectableState.Deposited;
        collectable.collectorEntity.entity = dropZone;
        collectable.timer = DepositTimer;
    }

    /// <summary>Drops a coin, which will be thrown off in the next tick.</summary>
    public static void Drop(ref CollectableComponent collectable, Vector3 pushForce)
    {
        collectable.state = CollectableState.StartDrop;
        collectable.collectorEntity.entity = Entity.Null;
        collectable.timer = DroppedTimer;
        collectable.pushForce = pushForce;
    }

    /// <summary>The velocity of one of several coins that fly off in a ring, the first straight ahead.</summary>
    public static Vector3 CalculateDropPushForce(Quaternion collectorRotation, int droppedIndex, int numCollectablesToDrop)
    {
        var spread = Quaternion.AboutAxis(float3Ext.up, 360f * droppedIndex / numCollectablesToDrop);
        return Vector3.Transform(new Vector3(0, DroppedUpForce, DroppedBackForce), collectorRotation * spread);
    }

    /// <summary>
    /// Where a coin lies that nobody threw off: within the room that the vehicle took, so never in a wall, and not in another coin.
    /// </summary>
    public static Vector3 CalculatePlaceInHeap(int index) =>
        Vector3.Transform(new Vector3(0, 0, HeapRadius), Quaternion.AboutAxis(float3Ext.up, HeapAngle * index));

    /// <summary>Throws a coin off. One without a body that can fly stays where it was dropped.</summary>
    public static void PushDroppedCollectable(ref CollectableComponent collectable, Body body)
    {
        collectable.state = CollectableState.Dropped;
        collectable.timer = DroppedTimer;
        if (body.IsDynamic)
        {
            body.LinearVelocity = collectable.pushForce;
        }
    }
}
