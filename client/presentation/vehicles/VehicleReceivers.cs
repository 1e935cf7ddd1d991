using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A part of a vehicle that shows what the vehicle does besides driving.</summary>
public abstract class VehicleActionsReceiver : Behaviour
{
    /// <summary>The vehicle has begun something, be it the same as before.</summary>
    public abstract void ReceiveNewActionState(VehicleMechanicsActionStates actionState);
}

/// <summary>A part of a vehicle that shows what the ground does to it.</summary>
public abstract class VehiclePhysicsModifiersReceiver : Behaviour
{
    /// <param name="isOnGround">Whether enough wheels touch it.</param>
    /// <param name="activePhysicsModifiersMask">A bit for each <see cref="VehiclePhysicsModifiersId"/>.</param>
    /// <param name="speedPercent">The speed forward as a share of the top speed; below 0 in reverse.</param>
    /// <param name="health">What the vehicle can still bear.</param>
    public abstract void ReceiveNewStatus(bool isOnGround, uint activePhysicsModifiersMask, float speedPercent, float health);
}
