namespace Zell.Clankers.Simulation;

/// <summary>What a modifier does to a vehicle. A new one changes nothing.</summary>
public record struct PhysicsModifiersData()
{
    public float MaxSpeedMultiplier = 1;
    public float AccelerationMultiplier = 1;
    public float DecelerationMultiplier = 1;
    public float LateralFrictionMultiplier = 1;

    /// <summary>Of the vehicle's own drag, which is 0 on the ground: there only <see cref="DragAdd"/> slows.</summary>
    public float DragMultiplier = 1;

    public float DragAdd = 0;
    public float TurnSpeedMultiplier = 1;
    public float TurnInterpolationMultiplier = 1;
}
