namespace Zell.Clankers.Quality;

/// <summary>How much one of the processors has to do. The first one is only ever a step, the others are kept.</summary>
public enum MobileStatus
{
    BelowBudget = -1,
    InBudget = 0,
    FairLoad = 1,
    SeriousLoad = 2,
    CriticalLoad = 3,
}

public enum ProcessorType
{
    CPU = 0,
    GPU = 1,
}

/// <summary>Why the adjustment of the quality was made anew.</summary>
public enum ActionGroupAppliedReason
{
    CPU = 0,
    GPU = 1,
    ThermalStatus = 2,
    LoadedFromDisk = 3,
    Debug = 4,
}

/// <summary>Watches how long one processor takes for its frames, and tells when that stays above or below the budget.</summary>
public sealed class FrameBudget(float budget, ActionGroupsConfiguration configuration)
{
    /// <summary>Milliseconds above the budget to a step.</summary>
    private const float Step = 0.1f;

    /// <summary>How much the newest frame counts in the moving average.</summary>
    private const float Share = 0.1f;

    /// <summary>How much longer a better picture has to wait after each time that it was too much.</summary>
    private const int Patience = 8;

    /// <summary>How many frames after the last better picture that of each load may be tried.</summary>
    private readonly int[] waits = new int[(int)MobileStatus.CriticalLoad + 1];

    private float average;
    private int state;
    private int frames;
    private int sinceRaise = int.MaxValue;
    private float sum;

    public float Milliseconds => budget;

    /// <summary>Of the last frames, in milliseconds.</summary>
    public float Average => average;

    /// <summary>The budget of a frame when so many come a second.</summary>
    public static float Of(VSync vSync, TargetFPS target) => vSync switch
    {
        VSync.EveryVBlank => 1000 / 60f,
        VSync.EverySecondVBlank => 1000 / 30f,
        _ => 1000f / (target == TargetFPS.DeviceMax ? 60 : (int)target),
    };

    /// <summary>Takes the time of a frame. Gives a step when it is time for one; 0 means none.</summary>
    /// <param name="milliseconds">What the frame took.</param>
    /// <param name="load">What was made of the steps so far: the picture is simpler the higher it is.</param>
    public int Add(float milliseconds, MobileStatus load)
    {
        sinceRaise = sinceRaise == int.MaxValue ? sinceRaise : sinceRaise + 1;
        if (sinceRaise == configuration.framesToTolerate * Patience)
        {
            waits[(int)load] = 0;
        }

        average = average == 0 ? milliseconds : average + ((milliseconds - average) * Share);
        var now = average < 1e-5f ? 0
            : average - budget > budget * configuration.percentageToDecreaseQuality ? 1
            : load > MobileStatus.InBudget && budget - average > budget * configuration.percentageToIncreaseQuality ? -1 : 0;
        if (now != state)
        {
            (state, frames, sum) = (now, 0, 0);
        }

        frames++;
        sum += average;
        if (now == 0 || frames <= configuration.framesToTolerate || (now < 0 && sinceRaise < waits[(int)load - 1]))
        {
            return 0;
        }

        var above = (sum / frames) - budget;
        (state, frames, sum) = (0, 0, 0);
        if (above < 0)
        {
            sinceRaise = 0;
            return -1;
        }

        // The better picture was too much after all: back to the one before. It is tried again, but much later each time, as nobody
        // likes a picture that goes to and fro.
        if (sinceRaise < configuration.framesToTolerate * Patience)
        {
            waits[(int)load] = Math.Clamp(
                waits[(int)load] * Patience, configuration.framesToTolerate * Patience, configuration.framesToTolerate * Patience * Patience * Patience);
            return 1;
        }

        return Math.Min(configuration.maxQualityStepsPerChange, Math.Clamp((int)(above / Step), 1, 3));
    }
}
