namespace Zell.Engine.Animation;

/// <summary>Where a clip stands on its player, and how fast it runs; at a negative speed backwards.</summary>
public sealed class ClipState
{
    private readonly Action<float>[] targets;

    internal ClipState(AnimationClip clip, Action<float>[] targets) => (Clip, this.targets) = (clip, targets);

    public AnimationClip Clip { get; }

    public float Length => Clip.Length;

    /// <summary>In seconds.</summary>
    public float Time { get; set; }

    /// <summary>The time as a fraction of the length.</summary>
    public float NormalisedTime
    {
        get => Length > 0 ? Time / Length : 0;
        set => Time = value * Length;
    }

    public float Speed { get; set; } = 1;

    /// <summary>Sets everything as the clip has it at its present time.</summary>
    public void Sample()
    {
        for (var i = 0; i < targets.Length; i++)
        {
            targets[i](Clip.Tracks[i].Curve.Evaluate(Time));
        }
    }

    /// <summary>Goes on; false when the clip has come to an end of its own.</summary>
    internal bool Advance(float delta)
    {
        Time += delta * Speed;
        if (Clip.Loops && Length > 0)
        {
            Time = Maths.Scalar.Wrap(Time, Length);
            return true;
        }

        var isOver = Speed >= 0 ? Time >= Length : Time <= 0;
        Time = Math.Clamp(Time, 0, Length);
        return !isOver;
    }
}
