/*
 * Checks how the time of a frame becomes fixed steps, by running frames of chosen length and
 * reading the session's time component. The very first step costs no time: it comes even after
 * half a step or with stopped time. Later steps have to be paid for by the time that has passed.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class FixedStepTests : SessionFixture
{
    /// <summary>After a first step that leaves half a step over, a frame of three steps.</summary>
    [Theory]
    [InlineData(0, 1, 0.5f, 0.5f)]
    [InlineData(1, 1, 0.5f, 0.5f)]
    [InlineData(2, 2, 0.5f, 0.375f / 0.5f)]
    [InlineData(3, 3, 0.5f, 0.625f / 0.75f)]
    [InlineData(9, 3, 0.5f, 0.625f / 0.75f)]
    public void TimeBecomesStepsAndWhatIsOwedBeyondTheMostIsDropped(int maxUpdatesPerFrame, uint steps, float alpha, float stretchedAlpha)
    {
        RunFrame(Step / 2);
        Assert.Equal(1u, Session.GetTimeComponent().simulationTick);

        // Half a step is over and three more come in, so 3.5 are owed. A maximum of 9 still makes
        // 3 steps, and 0 makes one. The stretched alpha is half a step short of all the steps
        // made: (0.5 - 0.125) / 0.5 for two.
        Session.SetMaxFixedUpdatesPerFrame(maxUpdatesPerFrame);
        RunFrame(Step * 3);

        var time = Session.GetTimeComponent();
        Assert.Equal(1u + steps, time.simulationTick);
        Assert.Equal(alpha, time.frameAlpha);
        Assert.Equal(stretchedAlpha, time.stretchedFrameAlpha);

        RunFrame(0);
        Assert.Equal(time, Session.GetTimeComponent());
    }

    [Fact]
    public void TimeSettingsOfAStepCountFromThatStepOn()
    {
        Session.SetTimeSettings(Step, 10, 1);
        Session.AddPreFixedStepCallback((_, tick) =>
        {
            // Four old steps of time last 1.0. With the first step free, ticks 2 and 3 take 0.5
            // each and nothing is left over.
            if (tick == 2)
            {
                Session.SetFixedDeltaTime(Step * 2);
            }
        });

        RunFrame(Step * 4);

        Assert.Equal(3u, Session.GetTimeComponent().simulationTick);
        Assert.Equal(0, Session.GetTimeComponent().frameAlpha);
    }

    [Fact]
    public void StoppedTimeMakesNoSteps()
    {
        Session.SetTimeScale(0);
        var callbacks = 0;
        RunFrame();
        // Added after the first frame, so that the step made there isn't counted.
        Session.AddPostFinalFixedStepCallback((_, _) => callbacks++);
        RunFrame();
        RunFrame();

        Assert.Equal(1u, Session.GetTimeComponent().simulationTick);
        Assert.Equal(0, callbacks);
    }
}
