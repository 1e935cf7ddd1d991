namespace Zell.Engine.Sound;

/// <summary>Turns speed and gas into strokes and tone. Virtual gears keep the pitch moving; what stays the same grows quiet.</summary>
internal struct EngineRun
{
    private int gear;
    private float calm;
    private float lastSpeed;
    private float time;

    /// <summary>From 0, standing, to 1.</summary>
    internal float Revs { get; private set; }

    internal float Load { get; private set; }

    /// <summary>Strokes since the start.</summary>
    internal double Turn { get; set; }

    internal void Drive(int gears, float speed, float gas, float seconds)
    {
        speed = Math.Clamp(speed, 0, 1.15f);
        if (gear < gears - 1 && speed > ((gear + 1f) / gears) + 0.02f)
        {
            gear++;
            Load *= 0.3f;
        }

        if (gear > 0 && speed < ((float)gear / gears) - 0.05f)
        {
            gear--;
        }

        // The road is never quite even: up to a semitone, up and down.
        time += seconds;
        var wander = MathF.Sin(time * 1.9f) + MathF.Sin((time * 3.1f) + 1) + (0.5f * MathF.Sin(time * 7.3f));
        var low = gear == 0 ? 0 : 0.38f + (0.12f * gear);
        var revs = low + ((0.93f - low) * ((speed * gears) - gear)) + (0.016f * wander);
        Revs += (revs - Revs) * (1 - MathF.Exp(-seconds / 0.07f));
        calm = Math.Abs(speed - lastSpeed) < 0.1f * seconds && speed > 0.1f
            ? Math.Min(1, calm + (seconds / 2.5f))
            : Math.Max(0, calm - (seconds * 3));
        lastSpeed = speed;
        Load += ((gas * (1 - (0.55f * calm))) - Load) * (1 - MathF.Exp(-seconds / 0.06f));
    }
}
