namespace Zell.Engine.Physics;

/// <summary>How bodies that overlap give way: like damped springs, instead of striking back.</summary>
/// <param name="Rate">The share of an overlap that is pushed out in a second.</param>
/// <param name="Hardness">How much of a push counts at once.</param>
/// <param name="Softness">How much of the push before is taken back.</param>
internal readonly record struct ContactSpring(float Rate, float Hardness, float Softness)
{
    /// <summary>Overlaps up to this depth, in metres, are left: contacts that never break keep bodies quiet.</summary>
    private const float AllowedOverlap = 0.005f;

    /// <summary>The most that an overlap is pushed out, in metres a second.</summary>
    private const float MaxPushOut = 4;

    private const float SwingsPerSecond = 30;
    private const float Damping = 10;

    /// <summary>Leaves overlaps as they are.</summary>
    internal static ContactSpring Stiff => new(0, 1, 0);

    internal static ContactSpring Of(float deltaTime)
    {
        var frequency = 2 * MathF.PI * MathF.Min(SwingsPerSecond, 0.25f / deltaTime);
        var damping = (2 * Damping) + (deltaTime * frequency);
        var strength = deltaTime * frequency * damping;
        return new ContactSpring(frequency / damping, strength / (1 + strength), 1 / (1 + strength));
    }

    /// <summary>The speed, below 0, with which an overlap wants to part.</summary>
    internal float PushOut(float gap) => MathF.Max(Rate * MathF.Min(0, gap + AllowedOverlap), -MaxPushOut);
}
