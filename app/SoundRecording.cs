using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine;
using Zell.Engine.Sound;

namespace Zell.Clankers.App;

/// <summary>
/// Writes what a player would have heard to a file, and beside it a list of what began when, where and how loud: so sound can be
/// checked without ears, and faster than it plays.
/// </summary>
internal sealed class SoundRecording : IDisposable
{
    private readonly Runtime runtime;
    private readonly string path;
    private readonly List<float> samples = [];
    private readonly StreamWriter began;
    private readonly MaskedSounds masked = new();
    private float[] frame = [];
    private int mostVoices;
    private bool isListening;

    internal SoundRecording(Runtime runtime, string path)
    {
        (this.runtime, this.path) = (runtime, path);
        began = new StreamWriter(path + ".txt") { AutoFlush = true };
        runtime.Sounds.Load();
    }

    /// <summary>Hears a frame of so many seconds.</summary>
    internal void Take(float seconds)
    {
        if (runtime.Sounds.Mixer is not { } mixer)
        {
            return;
        }

        if (!isListening)
        {
            isListening = true;
            mixer.Started += Note;
        }

        var count = (int)MathF.Round(seconds * Mixer.Rate) * 2;
        frame = frame.Length == count ? frame : new float[count];
        mixer.Mix(frame);
        samples.AddRange(frame);
        mostVoices = Math.Max(mostVoices, mixer.Playing);
    }

    public void Dispose()
    {
        using (var file = File.Create(path))
        {
            WriteWave(file);
        }

        began.Dispose();
        if (runtime.Sounds.Mixer is { } mixer)
        {
            var all = CollectionsMarshal.AsSpan(samples);
            Console.WriteLine(FormattableString.Invariant(
                $"loudness {Loudness.Integrated(all):0.0} LUFS, peak {ToDecibels(all.ToArray().Max(Math.Abs)):0.0} dB, limiter {ToDecibels(mixer.LeastGain):0.0} dB in {mixer.LimitedShare:0.0 %} of the time, voices {mostVoices}, refused {mixer.Refused}"));
            Console.WriteLine("masked " + (string.Join(", ", masked.Find([.. samples])) is { Length: > 0 } names ? names : "none"));
        }
    }

    private static double ToDecibels(float gain) => 20 * Math.Log10(Math.Max(gain, 1e-6));

    private void Note(SoundStart start)
    {
        began.WriteLine(FormattableString.Invariant(
            $"{(double)samples.Count / 2 / Mixer.Rate,8:0.00} s  {start.Name,-24} {start.Volume:0.00}  {(start.Place is { } at ? $"{at.X:0.0} {at.Y:0.0} {at.Z:0.0}" : "at the ear")}"));
        if (start is { Place: null, Samples: { } heard })
        {
            masked.Add(start.Name, heard, start.Gain, samples.Count / 2);
        }
    }

    /// <summary>Two channels of 16 bits.</summary>
    private void WriteWave(Stream file)
    {
        var data = samples.Select(sample => (short)(Math.Clamp(sample, -1, 1) * short.MaxValue)).ToArray();
        var size = data.Length * sizeof(short);
        Span<byte> head = stackalloc byte[44];
        "RIFF"u8.CopyTo(head);
        BinaryPrimitives.WriteInt32LittleEndian(head[4..], 36 + size);
        "WAVEfmt "u8.CopyTo(head[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(head[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(head[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(head[22..], 2);
        BinaryPrimitives.WriteInt32LittleEndian(head[24..], Mixer.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(head[28..], Mixer.Rate * 4);
        BinaryPrimitives.WriteInt16LittleEndian(head[32..], 4);
        BinaryPrimitives.WriteInt16LittleEndian(head[34..], 16);
        "data"u8.CopyTo(head[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(head[40..], size);
        file.Write(head);
        file.Write(MemoryMarshal.AsBytes<short>(data));
    }
}
