using Zell.Engine;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>
/// Turns the time of frames into fixed steps. Its members run once a step. When a frame reaches the most steps it may have,
/// whole steps that are still owed are dropped: the simulation falls behind rather than choke.
/// </summary>
[UpdateIn<HalcyonGroup>, UpdateAfter<HcPreSimGroup>]
public sealed class HcFixedSimGroup(World world) : SystemGroup(world)
{
    private float fixedUpdateTimer;
    private int numOfLastCalcFixedSteps;

    internal event PreFixedStepCallback? PreFixedStep;

    internal event PostFixedStepCallback? PostFixedStep;

    internal event PostFinalFixedStepCallback? PostFinalFixedStep;

    /// <summary>A full step is due at once, so the first frame simulates.</summary>
    protected override void OnStartRunning() => fixedUpdateTimer = Entities.Singleton<HcTime>().fixedDeltaTime;

    protected override void OnUpdate()
    {
        var time = Entities.Singleton<HcTime>();
        fixedUpdateTimer += Runtime.Current.Time.DeltaTime * time.timeScale;
        if (fixedUpdateTimer >= time.fixedDeltaTime)
        {
            RunSteps();
            time = Entities.Singleton<HcTime>();
            PostFinalFixedStep?.Invoke(time.fixedDeltaTime, time.simulationTick);
        }

        WriteAlphas(ref Entities.Singleton<HcTime>());
    }

    private void RunSteps()
    {
        numOfLastCalcFixedSteps = 0;
        var time = Entities.Singleton<HcTime>();
        while (fixedUpdateTimer >= time.fixedDeltaTime)
        {
            RunStep();

            // A step may change any of this, and the rest of the frame goes by it.
            time = Entities.Singleton<HcTime>();
            fixedUpdateTimer -= time.fixedDeltaTime;
            numOfLastCalcFixedSteps++;
            if (numOfLastCalcFixedSteps >= time.maxUpdatesPerFrame)
            {
                fixedUpdateTimer %= time.fixedDeltaTime;
                break;
            }
        }
    }

    private void RunStep()
    {
        ref var time = ref Entities.Singleton<HcTime>();
        time.simulationTick++;
        var (deltaTime, tick) = (time.fixedDeltaTime, time.simulationTick);
        PreFixedStep?.Invoke(deltaTime, tick);
        UpdateMembers();
        PostFixedStep?.Invoke(deltaTime, tick);
    }

    private void WriteAlphas(ref HcTime time)
    {
        var step = time.fixedDeltaTime;
        var steps = Math.Max(1, numOfLastCalcFixedSteps);
        time.frameAlpha = fixedUpdateTimer / step;
        time.stretchedFrameAlpha = (fixedUpdateTimer + (step * (steps - 1))) / (step * steps);
    }
}
