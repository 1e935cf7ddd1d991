using System.Numerics;
using Zell.Clankers.Codecs;

namespace Zell.Clankers.Tests.Codecs;

/// <summary>Numbers on their way into records and back.</summary>
public class FixedNumberTests
{
    [Theory]
    [InlineData(1.23456f, 1234, 1234 * 0.001f, 12345, 12345 * 0.0001f)]
    [InlineData(-0.0004f, 0, 0, -4, -4 * 0.0001f)]
    [InlineData(-0.0019f, -1, -0.001f, -19, -19 * 0.0001f)]
    [InlineData(1e9f, int.MaxValue, 2147483.75f, int.MaxValue, 214748.36f)]
    [InlineData(float.NaN, 0, 0, 0, 0)]
    public void WhatIsFinerThanAStepIsCutOff(float value, int thousandths, float coarse, int tenThousandths, float fine)
    {
        var (thousand, tenThousand) = (Fixed<Thousandths>.Of(value), Fixed<TenThousandths>.Of(value));
        Assert.Equal((thousandths, tenThousandths), (thousand.Steps, tenThousand.Steps));
        Assert.Equal((coarse, fine), (thousand.Value, tenThousand.Value));
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 1)]
    [InlineData(0, 0, 0, 5000, 0, 1)]
    [InlineData(7000, 0, 0, 7000, 0.70710677f, 0.70710677f)]
    public void RotationsComeBackWhole(int x, int y, int z, int w, float expectedX, float expectedW)
    {
        var recorded = new FixedQuaternion<TenThousandths>(new(x), new(y), new(z), new(w));
        Assert.Equal(1, Quaternion.Dot(new Quaternion(expectedX, 0, 0, expectedW), recorded.Value), 1e-6f);
    }

    [Theory]
    [InlineData((1L << 32) + 2, 2, 1)]
    [InlineData(-1, -1, -1)]
    [InlineData(0xFFFFFFFF, -1, 0)]
    public void LongNumbersGoInTwoHalves(long value, int low, int high)
    {
        Assert.Equal(new SplitLong(low, high), SplitLong.Of(value));
        Assert.Equal(value, SplitLong.Of(value).Value);
    }

    /// <summary>Else a client would let a thing end a tick too early, and be corrected by as far as things get in a tick.</summary>
    [Theory]
    [InlineData(7, 5, 60)]
    [InlineData(0.7f, 0, 21)]
    [InlineData(1.2345f, 0, 38)]
    public void ATimerRunsOutInTheSameTickForAllWhoLearnOfIt(float timer, float limit, int expectedTicks)
    {
        var fields = new FieldCopier(isSaving: true, default);
        var (record, ticks) = (default(FixedTime), 0);
        for (; ticks <= expectedTicks && timer > limit; ticks++)
        {
            var heard = record.Value;
            var clientTicks = ticks;
            for (; ticks > 0 && clientTicks <= expectedTicks && heard > limit; clientTicks++)
            {
                heard -= 1 / 30f;
                var ownRecord = default(FixedTime);
                fields.Copy(ref heard, ref ownRecord);
            }

            Assert.True(ticks == 0 || clientTicks == expectedTicks, $"{clientTicks} after {ticks}");
            timer -= 1 / 30f;
            fields.Copy(ref timer, ref record);
        }

        Assert.Equal(expectedTicks, ticks);
    }
}
