using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>Leads a shown value to where it shall be within a fixed time. A new target starts a new way from the value shown now.</summary>
public abstract class ValueDelayer<T>
{
    private T start = default!;
    private float time;

    protected ValueDelayer(T initialValue, T initialTarget, float initialDelay) => Reset(initialValue, initialTarget, initialDelay);

    /// <summary>The seconds that a way takes.</summary>
    public float Delay { get; private set; }

    public T Target { get; private set; } = default!;

    public T Current => Interpolate(start, Target, Percent);

    public float Percent => Delay > 0 ? time / Delay : 1;

    public float RemainingTime => Scalar.Clamp(Delay - time, 0, Delay);

    public bool Finished => time >= Delay;

    public void Reset(T initialValue, T initialTarget, float initialDelay) =>
        (start, Target, Delay, time) = (initialValue, initialTarget, initialDelay, 0);

    public void SetTarget(T newTarget)
    {
        if (!AreEquals(newTarget, Target))
        {
            Reset(Current, newTarget, Delay);
        }
    }

    /// <summary>Goes on for so many seconds. False when the value had arrived before.</summary>
    public bool Update(float deltaTime)
    {
        if (Finished)
        {
            return false;
        }

        time += deltaTime;
        if (Finished)
        {
            (start, time) = (Target, Delay);
        }

        return true;
    }

    protected static bool AreSimilar(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    protected abstract T Interpolate(T a, T b, float percent);

    protected abstract bool AreEquals(T a, T b);
}

public sealed class FloatDelayer(float initialValue, float initialTarget, float initialDelay)
    : ValueDelayer<float>(initialValue, initialTarget, initialDelay)
{
    protected override float Interpolate(float a, float b, float percent) => Scalar.Lerp(a, b, percent);

    protected override bool AreEquals(float a, float b) => AreSimilar(a, b);
}
