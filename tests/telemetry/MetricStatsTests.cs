using Zell.Performance.PerformanceModule;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class MetricStatsTests
{
    [Fact]
    public void OldSamplesAreForgotten()
    {
        var stats = new MetricStats();
        stats.Update(500);
        Assert.Equal((50, 0, 500), (stats.MovingAverage, stats.MovingMin, stats.MovingMax));

        for (var i = 0; i < 120; i++)
        {
            stats.Update(i % 2 == 0 ? 10 : 20);
        }

        Assert.Equal((10, 20), (stats.MovingMin, stats.MovingMax));
        Assert.InRange(stats.MovingAverage, 14, 16);
    }
}
