using System.Numerics;

namespace Zell.Engine.Sound;

/// <summary>
/// Adds up to 40 voices in blocks of 5 ms. All volumes run in a line from block to block, so nothing clicks, and nothing is allocated
/// once it plays.
/// </summary>
public sealed partial class Mixer
{
    public const int Rate = 48000;
    public const int MostVoices = 40;

    private const int Block = 240;
    private const float Unit = 1 / 32768f;

    /// <summary>Brings a usual match to some -25 LUFS.</summary>
    private const float Master = 1.45f;

    private readonly SoundGroup[] groups;
    private readonly float[,] hushes;
    private readonly float[] hush;
    private readonly float[] level;
    private readonly float[] volumes;

    // What is mixed goes out a block later, so that the limiter can look ahead.
    private readonly float[] held = new float[Block * 2];
    private readonly float[] mix = new float[Block * 2];
    private int ready = Block * 2;
    private float limit = 1;
    private long blocks;
    private long limitedBlocks;
    private float need = 1;

    private Vector3 ear;
    private Vector3 right = Vector3.UnitX;
    private uint chance = 1;
    private int lastVariant;

    public Mixer(IReadOnlyList<SoundGroup> groups)
    {
        this.groups = [.. groups];
        var count = groups.Count;
        (hush, level, volumes, hushes) = (new float[count], new float[count], new float[count], new float[count, count]);
        Array.Fill(level, 1);
        Array.Fill(volumes, 1);
        for (var loud = 0; loud < count; loud++)
        {
            for (var quiet = 0; quiet < count; quiet++)
            {
                hushes[loud, quiet] = groups[loud].Hushes.GetValueOrDefault(groups[quiet].Name, 1);
            }
        }
    }

    public IReadOnlyList<SoundGroup> Groups => groups;

    /// <summary>How many voices sound.</summary>
    public int Playing => voices.Count(voice => !voice.IsFree);

    /// <summary>Sounds that found no voice.</summary>
    public int Refused { get; private set; }

    /// <summary>The least gain that the limiter had to set so far.</summary>
    public float LeastGain { get; private set; } = 1;

    /// <summary>The share of the time in which it had to hold anything back.</summary>
    public double LimitedShare => blocks > 0 ? (double)limitedBlocks / blocks : 0;

    /// <summary>Fills left and right in turns, of any length. Only the sound thread calls it.</summary>
    public void Mix(Span<float> leftAndRight)
    {
        TakeWishes();
        while (leftAndRight.Length > 0)
        {
            if (ready == held.Length)
            {
                MixBlock();
                ready = 0;
            }

            var count = Math.Min(leftAndRight.Length, held.Length - ready);
            held.AsSpan(ready, count).CopyTo(leftAndRight);
            ready += count;
            leftAndRight = leftAndRight[count..];
        }
    }

    private void MixBlock()
    {
        mix.CopyTo(held, 0);
        Array.Clear(mix);
        Hush();
        for (var index = 0; index < voices.Length; index++)
        {
            ref var voice = ref voices[index];
            if (!voice.IsFree)
            {
                Add(ref voice);
            }

            Volatile.Write(ref living[index], voice.IsFree || voice.Fade > 0 ? 0 : voice.Id);
        }

        Limit();
    }

    /// <summary>The old block goes out with its gain on the way to what the new one needs.</summary>
    private void Limit()
    {
        var peak = 1e-6f;
        foreach (var sample in mix)
        {
            peak = Math.Max(peak, Math.Abs(sample));
        }

        var before = need;
        need = Math.Min(1, 0.89f / peak);
        var to = Math.Min(Math.Min(before, need), limit + ((1 - limit) * 0.04f));
        var step = (to - limit) / Block;
        for (var index = 0; index < held.Length; index += 2)
        {
            held[index] *= limit;
            held[index + 1] *= limit;
            limit += step;
        }

        limit = to;
        LeastGain = Math.Min(LeastGain, to);
        blocks++;
        limitedBlocks += to < 0.999f ? 1 : 0;
    }

    private void Hush()
    {
        Array.Fill(hush, 1);
        foreach (ref var voice in voices.AsSpan())
        {
            var isHeard = voice.IsNew || voice.Left + voice.Right > 0.2f;
            if (voice.Samples is { } samples && !voice.IsLoop && voice.Fade == 0 && isHeard && voice.At < samples.Length * 0.7)
            {
                for (var group = 0; group < hush.Length; group++)
                {
                    hush[group] = Math.Min(hush[group], hushes[voice.Group, group]);
                }
            }
        }

        // 60 ms down, half a second up.
        for (var group = 0; group < hush.Length; group++)
        {
            level[group] += (hush[group] - level[group]) * (hush[group] < level[group] ? 0.08f : 0.01f);
        }
    }

    private void Add(ref Voice voice)
    {
        voice.Volume = Math.Max(0, voice.Volume - voice.Fade);
        var gain = Master * voice.Volume * level[voice.Group] * volumes[voice.Group];
        var (pan, cut, step) = (voice.Pan, 1f, voice.Step);
        if (voice.IsPlaced)
        {
            var way = voice.Place - ear;
            var distance = way.Length();
            gain *= NearnessOf(groups[voice.Group], distance);

            // Near things stay in the middle, and air takes the heights.
            pan = Vector3.Dot(way, right) / Math.Max(distance, 8) * 0.8f;
            cut = 1 / (1 + (distance / 60));
            voice.Distance = voice.IsNew ? distance : voice.Distance;
            voice.Closing += (((voice.Distance - distance) * (Rate / Block)) - voice.Closing) * 0.04f;
            voice.Distance = distance;

            // What passes by falls in pitch.
            step *= voice.IsLoop ? 1 + Math.Clamp(voice.Closing / 300, -0.12f, 0.12f) : 1;
        }

        if (voice.Engine is not null)
        {
            voice.Run.Drive(voice.Engine.Gears, voice.Speed, voice.Gas, (float)Block / Rate);
            gain *= 0.55f + (0.45f * voice.Run.Load) + (0.15f * voice.Run.Revs);
            cut *= 0.1f + (0.45f * voice.Run.Load);
        }

        var (toLeft, toRight) = (gain * MathF.Sqrt(0.5f - (0.5f * pan)), gain * MathF.Sqrt(0.5f + (0.5f * pan)));
        if (voice.IsNew)
        {
            (voice.Left, voice.Right) = voice.IsLoop ? (0, 0) : (toLeft, toRight);
            voice.IsNew = false;
        }

        var gains = new Gains(voice.Left * Unit, voice.Right * Unit, (toLeft - voice.Left) * Unit / Block, (toRight - voice.Right) * Unit / Block, cut);
        (voice.Left, voice.Right) = (toLeft, toRight);
        if (voice.Engine is { } engine)
        {
            AddEngine(ref voice, engine, gains, step);
        }
        else
        {
            AddSamples(ref voice, voice.Samples!, gains, step);
        }

        if (voice.Fade > 0 && voice.Volume <= 0)
        {
            voice.Free();
        }
    }

    private void AddSamples(ref Voice voice, short[] samples, Gains gains, float step)
    {
        for (var index = 0; index < mix.Length; index += 2)
        {
            if (voice.At >= samples.Length)
            {
                if (!voice.IsLoop)
                {
                    voice.Free();
                    return;
                }

                voice.At -= samples.Length;
            }

            Put(index, ref voice.Low, ref gains, Read(samples, voice.At, voice.IsLoop));
            voice.At += step;
        }
    }

    /// <summary>Blends two neighbouring loops at the same stroke: they are in step, so there are no holes.</summary>
    private void AddEngine(ref Voice voice, EngineSound engine, Gains gains, float step)
    {
        var layers = engine.Layers;
        var revs = Math.Clamp(voice.Run.Revs, 0, 1.08f) * (layers.Count - 1);
        var lower = Math.Min((int)revs, layers.Count - 2);
        var (one, two) = (layers[lower], layers[lower + 1]);
        var blend = Math.Clamp(voice.Blend - lower, 0, 1);
        var more = (Math.Clamp(revs - lower, 0, 1) - blend) / Block;
        voice.Blend = revs;

        var (slowest, fastest) = (layers[0].Rate, layers[^1].Rate);
        var strokes = slowest * Math.Pow(fastest / slowest, revs / (layers.Count - 1)) * step / Rate;
        var (lengthOne, lengthTwo) = ((double)one.Samples.Length / one.Strokes, (double)two.Samples.Length / two.Strokes);
        var (atOne, atTwo) = (voice.Run.Turn % one.Strokes * lengthOne, voice.Run.Turn % two.Strokes * lengthTwo);
        for (var index = 0; index < mix.Length; index += 2)
        {
            atOne = atOne >= one.Samples.Length ? atOne - one.Samples.Length : atOne;
            atTwo = atTwo >= two.Samples.Length ? atTwo - two.Samples.Length : atTwo;
            var sample = (Read(one.Samples, atOne, true) * (1 - blend)) + (Read(two.Samples, atTwo, true) * blend);
            Put(index, ref voice.Low, ref gains, sample);
            blend += more;
            atOne += strokes * lengthOne;
            atTwo += strokes * lengthTwo;
        }

        voice.Run.Turn = (voice.Run.Turn + (strokes * Block)) % 1024;
    }

    private static float Read(short[] samples, double at, bool isLoop)
    {
        var index = (int)at;
        var next = index + 1 < samples.Length ? index + 1 : isLoop ? 0 : index;
        return samples[index] + ((samples[next] - samples[index]) * (float)(at - index));
    }

    private void Put(int index, ref float low, ref Gains gains, float sample)
    {
        low += gains.Cut * (sample - low);
        mix[index] += low * gains.Left;
        mix[index + 1] += low * gains.Right;
        gains.Left += gains.StepLeft;
        gains.Right += gains.StepRight;
    }

    private struct Gains(float left, float right, float stepLeft, float stepRight, float cut)
    {
        internal readonly float StepLeft = stepLeft;
        internal readonly float StepRight = stepRight;
        internal readonly float Cut = cut;
        internal float Left = left;
        internal float Right = right;
    }
}
