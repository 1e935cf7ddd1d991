namespace Zell.Performance.PerformanceModule;

/// <summary>Percent that the battery holds; 0 where there is none. It changes slowly, so it is asked every 600 frames.</summary>
/// <param name="readLevel">Gives the level from 0 to 1, or nothing if it is unknown.</param>
public sealed class BatteryLevelRecorder(Func<float?> readLevel) : IMetricRecorder
{
    private const int framesToSkip = 600;

    private int framesCounter = 1;
    private float cachedValue;
    private bool isUnknown;

    public BatteryLevelRecorder()
        : this(Battery.ReadLevel)
    {
    }

    public float Update()
    {
        if (--framesCounter == 0)
        {
            framesCounter = framesToSkip;
            var level = isUnknown ? null : readLevel();
            isUnknown = level is null;
            cachedValue = (level ?? 0) * 100;
        }

        return cachedValue;
    }
}
