using System.Numerics;
using Zell.Engine.Sound;

namespace Zell.Clankers.Tests.Sound;

public sealed class MixerTests
{
    private static readonly SoundGroup[] Groups =
    [
        new() { Name = "blow", Rank = 2, Most = 2, Near = 10, Far = 50, Hushes = new Dictionary<string, float> { ["hum"] = 0.1f } },
        new() { Name = "hum", Rank = 1, Most = 4, Near = 10, Far = 50 },
    ];

    private readonly Mixer mixer = new(Groups);

    [Fact]
    public void AFullScaleToneHasTheLoudnessThatTheStandardSays()
    {
        var tone = Enumerable.Range(0, Mixer.Rate).Select(index => MathF.Sin(2 * MathF.PI * 997 * index / Mixer.Rate)).ToArray();
        Assert.Equal(-3.01, Loudness.Loudest(tone, isLoop: false), 0.05);
        Assert.Equal(0, Loudness.Integrated([.. tone.SelectMany(sample => new[] { sample, sample })]), 0.05);
    }

    [Fact]
    public void WhatIsFarAwayIsNotPlayedAndALoopEndsWhenItIsStopped()
    {
        var far = mixer.Play(Hum(), new Vector3(51, 0, 0));
        var near = mixer.Play(Hum(), new Vector3(5, 0, 0));
        Assert.True(mixer.IsAlive(far) && mixer.IsAlive(near), "Nobody has looked at them yet.");
        var loud = PeakOf(0.1f);
        Assert.Equal((false, true), (mixer.IsAlive(far), mixer.IsAlive(near)));
        Assert.InRange(loud, 0.05f, 1);

        mixer.Stop(near);
        PeakOf(0.1f);
        Assert.False(mixer.IsAlive(near));
        Assert.Equal(0, PeakOf(0.1f));
    }

    /// <summary>As when another loudspeaker is chosen: the game goes on wishing for some seconds, and nobody mixes.</summary>
    [Fact]
    public void ALoopEndsThoughItWasStoppedWhileNobodyMixed()
    {
        var hum = mixer.Play(Hum());
        PeakOf(0.1f);
        for (var wish = 0; wish < 5000; wish++)
        {
            mixer.Set(hum, 1);
        }

        mixer.Stop(hum);
        PeakOf(0.1f);
        Assert.False(mixer.IsAlive(hum));
    }

    [Fact]
    public void AFullGroupGivesUpItsQuietestAndHushesWhatMattersLess()
    {
        var hum = mixer.Play(Hum());
        var before = PeakOf(0.2f);
        for (var blow = 0; blow < 3; blow++)
        {
            var knock = new Engine.Sound.Sound { Name = "knock", Group = "blow", Variants = [new short[Mixer.Rate]] };
            mixer.Play(knock, volume: 0.5f + (blow * 0.2f));
        }

        PeakOf(0.2f);
        Assert.Equal(3, mixer.Playing);
        Assert.True(mixer.IsAlive(hum));
        Assert.InRange(PeakOf(0.1f), 0, before * 0.5f);
    }

    /// <summary>One such number would otherwise stay in the limiter, and the program be silent until its end.</summary>
    [Fact]
    public void APlaceThatIsNoneSilencesNothingElse()
    {
        var hum = mixer.Play(Hum(), Vector3.One);
        PeakOf(0.1f);
        mixer.Listen(new Vector3(float.NaN), Vector3.UnitX);
        mixer.Set(hum, float.NaN);
        mixer.Play(Hum(), new Vector3(float.NaN));
        PeakOf(0.1f);
        mixer.Listen(Vector3.Zero, Vector3.UnitX);
        PeakOf(0.1f);
        Assert.InRange(PeakOf(0.1f), 0.05f, 1);
    }

    [Fact]
    public void MixingAllocatesNothing()
    {
        var hum = mixer.Play(Hum());
        var frame = new float[1600];
        Assert.Equal(0, Allocations.Of(() =>
        {
            mixer.Drive(hum, Vector3.One, 1, 1);
            mixer.Mix(frame);
        }));
    }

    private static Engine.Sound.Sound Hum() => new()
    {
        Name = "hum",
        Group = "hum",
        IsLoop = true,
        Variants = [[.. Enumerable.Range(0, 480).Select(index => (short)(20000 * Math.Sin(2 * Math.PI * index / 48)))]],
    };

    private float PeakOf(float seconds)
    {
        var heard = new float[(int)(seconds * Mixer.Rate) * 2];
        mixer.Mix(heard);
        return heard.Max(Math.Abs);
    }
}
