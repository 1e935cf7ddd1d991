using Zell.Engine.Transport;

namespace Zell.Clankers.Tests.Transport;

public class AdaptiveCodingTests
{
    private static readonly Topic[] Topics = Enum.GetValues<Topic>();

    private readonly Random random = new(3);

    [Fact]
    public void EveryNumberComesBack()
    {
        var memory = new byte[40_000];
        for (var round = 0; round < 3000; round++)
        {
            var count = random.Next(200);
            var numbers = Enumerable.Range(0, count).Select(_ => Number(round % 33)).ToArray();
            var writer = new AdaptiveWriter(memory);
            for (var index = 0; index < count; index++)
            {
                writer.Write(Topics[index % Topics.Length], numbers[index]);
            }

            var message = writer.Finish();
            Assert.True(message.Length <= writer.Length && writer.Fits);

            // What lies behind the message must not matter.
            var reader = new AdaptiveReader(message.ToArray());
            for (var index = 0; index < count; index++)
            {
                Assert.Equal(numbers[index], reader.Read(Topics[index % Topics.Length]));
            }

            Assert.False(reader.IsPastEnd);
        }
    }

    [Fact]
    public void WhatIsExpectedCostsNextToNothing()
    {
        var writer = new AdaptiveWriter(new byte[100]);
        for (var number = 0; number < 1000; number++)
        {
            writer.Write(Topic.States, 0);
        }

        Assert.InRange(writer.Finish().Length, 1, 6);
    }

    [Fact]
    public void ACopyTriesARecordAndWhatDoesNotFitShows()
    {
        var writer = new AdaptiveWriter(new byte[20]);
        writer.Write(Topic.States, 1000);
        var trial = writer;
        for (var number = 0; number < 30; number++)
        {
            trial.Write(Topic.States, int.MinValue + number);
        }

        Assert.False(trial.Fits);
        writer.Write(Topic.States, -7);
        Assert.True(writer.Fits);
        var reader = new AdaptiveReader(writer.Finish());
        Assert.Equal((1000, -7), (reader.Read(Topic.States), reader.Read(Topic.States)));
    }

    [Fact]
    public void ReadingOnComesToTheEnd()
    {
        var noise = new byte[50];
        for (var round = 0; round < 300; round++)
        {
            random.NextBytes(noise);
            var reader = new AdaptiveReader(noise.AsSpan(0, random.Next(50)));
            var numbers = 0;
            for (; numbers <= 50_000 && !reader.IsPastEnd; numbers++)
            {
                reader.Read(Topic.States);
            }

            Assert.InRange(numbers, 0, 50_000);
        }
    }

    private int Number(int bits) => random.Next(3) == 0 ? (int)(random.NextInt64() >> (64 - bits - 1)) : 0;
}
