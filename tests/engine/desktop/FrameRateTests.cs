using Zell.Engine.Desktop;

namespace Zell.Clankers.Tests.Desktop;

public sealed class FrameRateTests
{
    /// <summary>Frames that take longer now and then still come as often as they should; after a real halt nobody sees them rush by.</summary>
    [Theory]
    [InlineData(600, new long[] { 5, 24, 5, 5 }, 16)]
    [InlineData(600, new long[] { 20 }, 20)]
    [InlineData(2, new long[] { 1000, 1 }, 501)]
    [InlineData(3, new long[] { 1000, 1, 1 }, 339)]
    public void FramesKeepTheirRateOnAverage(int frames, long[] work, long expected)
    {
        var (now, due) = (0L, 0L);
        for (var i = 0; i < frames; i++)
        {
            now += work[i % work.Length];
            due = DesktopWindow.FindDue(due, 16, now);
            now = Math.Max(now, due);
        }

        Assert.InRange(now / frames, expected - 1, expected);
    }
}
