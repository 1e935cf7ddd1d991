using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

public enum ImpulseRepeatMode
{
    /// <summary>The signal fills the envelope.</summary>
    Stretch = 0,
    Loop = 1,
}

/// <summary>What a shake is like, and who feels it.</summary>
[Authored]
public sealed class ImpulseDefinition
{
    private const float Shortest = 0.0001f;

    public ShakeSignal? rawSignal;

    /// <summary>Metres and degrees of the signal for a blow of 1 metre a second.</summary>
    public float amplitudeGain = 1;

    public float frequencyGain = 1;

    public ImpulseRepeatMode repeatMode;

    /// <summary>A signal without an end begins anywhere.</summary>
    public bool randomize = true;

    public ImpulseEnvelope timeEnvelope = new();

    /// <summary>So far it is felt in full, in metres.</summary>
    public float impactRadius = 100;

    /// <summary>Beyond the radius it fades over that way.</summary>
    public float dissipationDistance = 1000;

    public bool IsFelt => rawSignal is not null && MathF.Abs(timeEnvelope.Duration) >= Shortest;

    /// <summary>The time of the signal for a time since the blow.</summary>
    public float SignalTime(float seconds, float startOffset)
    {
        var time = startOffset + (seconds * frequencyGain);
        var length = rawSignal!.duration;
        return length <= 0 ? time
            : repeatMode == ImpulseRepeatMode.Loop ? Scalar.Wrap(time, length)
            : timeEnvelope.Duration > Shortest ? time * timeEnvelope.Duration / length
            : time;
    }

    public float StrengthAt(float distance) => distance <= impactRadius ? 1
        : dissipationDistance > 0 ? Scalar.Saturate(1 - ((distance - impactRadius) / dissipationDistance))
        : 0;
}

/// <summary>How a shake comes and goes, in seconds.</summary>
[Authored]
public sealed class ImpulseEnvelope
{
    public float attack;

    public float sustain;

    public float decay = 0.3f;

    /// <summary>A harder blow takes longer to fade.</summary>
    public bool scaleWithImpact;

    public float Duration => attack + sustain + decay;

    /// <param name="time">Since the blow.</param>
    /// <param name="lastingDecay">Its decay, as long as this blow has it.</param>
    public float ValueAt(float time, float lastingDecay)
    {
        if (time < attack)
        {
            return time / attack;
        }

        var left = 1 - Scalar.Saturate((time - attack - sustain) / MathF.Max(lastingDecay, 0.0001f));
        return left * left;
    }
}
