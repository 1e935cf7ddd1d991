using Zell.Engine;
using Zell.Performance.PerformanceModule;
using static Zell.Performance.PerformanceModule.PerformanceMetricsUtils;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class PerformanceMetricTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void SamplesAreCountedBetweenTheLimits()
    {
        var snapshot = Measure([35, 55], 1, 30, 35, 40, 60).TakeSnapShot();
        Assert.Equal([50, 25, 25], snapshot.buckets!);
    }

    [Fact]
    public void FiguresAreInTheUnitThatIsShown()
    {
        var stats = Measure(null, B_IN_MB, 1 << 20, 3 << 20);
        Assert.Equal((2, 1, 3, 1), (stats.GetAvg(), stats.GetMin(), stats.GetMax(), stats.GetVariance()));
    }

    /// <summary>The squares of ten minutes are far larger than what they differ by.</summary>
    [Fact]
    public void ALongMatchKeepsItsVariance()
    {
        var samples = Enumerable.Range(0, 18_000).Select(i => (500f + (i % 2 * 2)) * (1 << 20)).ToArray();
        Assert.Equal(1, Measure(null, B_IN_MB, samples).GetVariance(), 3);
    }

    [Fact]
    public void WithoutSamplesThereIsNoAverage()
    {
        var stats = Measure([1], 1);
        Assert.Equal((float.NaN, 0, 0), (stats.GetAvg(), stats.GetMin(), stats.GetSampleCount()));
    }

    [Fact]
    public void TheGraphKeepsTheLastSamples()
    {
        var metric = new PerformanceMetric("", new Samples(Enumerable.Range(1, 70).Select(i => (float)i)), 2, hasGraph: true);
        for (var i = 0; i < 10; i++)
        {
            metric.Update();
        }

        Assert.Equal((0, 20), (metric.Stats.GetMovingMin(), metric.Stats.GetMovingMax()));
        Assert.Equal([2, 4, 6], metric.Stats.GetHistory()[..3]);

        for (var i = 0; i < 60; i++)
        {
            metric.Update();
        }

        Assert.Equal((22, 140), (metric.Stats.GetMovingMin(), metric.Stats.GetMovingMax()));
        Assert.Equal((22, 140), (metric.Stats.GetHistory()[0], metric.Stats.GetHistory()[^1]));
    }

    [Fact]
    public void TheBatteryIsAskedNowAndThen()
    {
        var asked = 0;
        var recorder = new BatteryLevelRecorder(() => 0.5f + (asked++ / 4f));
        Assert.All(Enumerable.Range(0, 600), _ => Assert.Equal(50, recorder.Update()));
        Assert.Equal((75, 2), (recorder.Update(), asked));
    }

    [Fact]
    public void EveryPredefinedMetricMeasuresWithoutGarbage()
    {
        var metrics = Array.ConvertAll(
            Enum.GetValues<PredefinedMetricType>(), type => GetPerformanceMetricByPredefinedMetricType(type).Clone(hasGraph: true));
        runtime.RunFrame(0.01f);
        Assert.Equal(0, Allocations.Of(() => Array.ForEach(metrics, metric => metric.Update())));
        Assert.Throws<ArgumentException>(() => GetPerformanceMetricByPredefinedMetricType((PredefinedMetricType)36));
    }

    [Fact]
    public void PartsOfTheFrameAreMeasuredOnceSomebodyDoes()
    {
        var metric = CreateSamplerMetric("Shadows.Draw", hasGraph: false);
        metric.Update();
        Assert.Equal(0, metric.Stats.GetMax());

        var section = runtime.Sections.Add("Shadows.Draw");
        using (section.Measure())
        {
            Thread.Sleep(2);
        }

        runtime.RunFrame(0.01f);
        metric.Update();
        Assert.InRange(metric.Stats.GetMax(), 2, 1000);
    }

    private static MetricStats Measure(float[]? limits, float factor, params float[] samples)
    {
        var metric = new PerformanceMetric("", new Samples(samples), factor, bucketConfig: limits);
        Array.ForEach(samples, _ => metric.Update());
        return metric.Stats;
    }

    private sealed class Samples(IEnumerable<float> samples) : IMetricRecorder
    {
        private readonly Queue<float> left = new(samples);

        public float Update() => left.Dequeue();
    }
}
