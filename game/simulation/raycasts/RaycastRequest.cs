using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What rays are cast for. Each purpose has its own requests and results.</summary>
public enum RaycastRequestContext
{
    Suspension = 0,
}

/// <param name="raycastInput">The ray.</param>
/// <param name="validLengthPercent">The share of it that the requester really means; the rest looks ahead.</param>
public readonly record struct RaycastRequest(RayInput raycastInput, float validLengthPercent);

/// <summary>What became of a <see cref="RaycastRequest"/>.</summary>
public struct RaycastResult
{
    public bool hasHitted;

    /// <summary>Empty when nothing was hit.</summary>
    public RayHit raycastHit;

    public RayInput raycastInput;
    public float validLengthPercent;

    /// <summary>How far the ray came. What it went beyond the valid part is taken off its end.</summary>
    public float validFraction;
}
