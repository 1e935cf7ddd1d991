using System.Numerics;
using Zell.Engine;
using Zell.Engine.Sound;

namespace Zell.Clankers.Bench.Sounds;

/// <summary>What sound costs, and whether it is clean: clicks, engines that sing a note, and sounds that one may take for each other.</summary>
public sealed class SoundScenario : IScenario
{
    private const int Voices = 32;
    private const int Frame = Mixer.Rate / 100;

    /// <summary>When the ear looks at a sound: at its start, soon after, and later.</summary>
    private static readonly int[] Looks = [0, 2400, 7200, 19200];

    public string Name => "sound";

    public string Summary => "mixing 32 voices, clicks, the evenness of engines, and the two sounds that are most alike";

    public void Run()
    {
        using var runtime = new Runtime();
        SoundBank.Register(runtime.Content);
        var banks = runtime.Content.LocateAll("sounds", typeof(SoundBank)).Select(location => location.Entry.Key)
            .Where(key => key.Count(letter => letter == '/') == 1).Select(key => runtime.Content.Load<SoundBank>(key).Now()).ToArray();
        var sounds = banks.SelectMany(bank => bank.Sounds).ToArray();
        var engines = banks.SelectMany(bank => bank.Engines).ToArray();
        SoundGroup[] groups = [.. banks.SelectMany(bank => bank.Groups)
            .Select(group => new SoundGroup { Name = group.Name, Rank = group.Rank, Most = 99, Near = group.Near, Far = group.Far })];

        MeasureMixing(groups, sounds, engines);
        Figures.Print("clicks", FindClicks(groups), "dB");
        Figures.Print("engines", engines.Max(engine => FindDrone(groups, engine)) * 100, "%");
        PrintMostAlike(sounds);
    }

    private static void MeasureMixing(SoundGroup[] groups, Sound[] sounds, EngineSound[] engines)
    {
        var mixer = new Mixer(groups);
        foreach (var engine in engines)
        {
            mixer.Drive(mixer.Play(engine, new Vector3(5, 0, 5)), new Vector3(5, 0, 5), 0.7f, 1);
        }

        var loops = sounds.Where(sound => sound.IsLoop).ToArray();
        for (var i = 0; i < Voices - engines.Length; i++)
        {
            mixer.Play(loops[i % loops.Length], new Vector3(i % 7, 0, 5), pitch: 1.1f);
        }

        var stereo = new float[Frame * 2];
        var cost = Figures.Measure(() => mixer.Mix(stereo));
        Figures.Print($"mix {mixer.Playing} voices", cost.Nanoseconds / 10_000, "µs for 1 ms of sound");
        Figures.Print("allocated", cost.Bytes, "B");
    }

    /// <summary>A pure tone is started, moved, changed and stopped at bad moments: what appears far above it are clicks.</summary>
    private static double FindClicks(SoundGroup[] groups)
    {
        const int Length = 4800;
        var tone = Enumerable.Range(0, Length).Select(i => (short)(8000 * Math.Sin(Math.Tau * i * 30 / Length))).ToArray();
        var sound = new Sound { Name = "tone", Group = "flight", IsLoop = true, Variants = [tone] };
        var mixer = new Mixer(groups);
        var (all, stereo, id) = (new float[Mixer.Rate * 10], new float[Frame * 2], 0);
        for (var frame = 0; frame * Frame < all.Length; frame++)
        {
            switch (frame % 17)
            {
                case 0:
                    id = mixer.Play(sound, new Vector3(frame % 7, 0, 3));
                    break;
                case 5:
                    mixer.Drive(id, new Vector3(-20, 0, 9), 0, 0);
                    break;
                case 9:
                    mixer.Set(id, 0.3f, 1.2f);
                    break;
                case 13:
                    mixer.Stop(id);
                    break;
            }

            mixer.Mix(stereo);
            for (var i = 0; i < Frame; i++)
            {
                all[(frame * Frame) + i] = stereo[i * 2] + stereo[(i * 2) + 1];
            }
        }

        var loudest = all.Max(Math.Abs);
        for (var pass = 0; pass < 4; pass++)
        {
            RemoveBelow(all, 4000);
        }

        return 20 * Math.Log10(all.Max(Math.Abs) / loudest);
    }

    private static void RemoveBelow(float[] samples, double frequency)
    {
        var share = 1 / (1 + (Math.Tau * frequency / Mixer.Rate));
        var (before, kept) = (0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            kept = share * (kept + samples[i] - before);
            before = samples[i];
            samples[i] = (float)kept;
        }
    }

    /// <summary>The largest share of an engine's energy within one semitone: too much, and it sings.</summary>
    private static double FindDrone(SoundGroup[] groups, EngineSound engine)
    {
        const int Length = 32768;
        var mixer = new Mixer(groups);
        mixer.Drive(mixer.Play(engine, Vector3.UnitZ), Vector3.UnitZ, 0.7f, 1);
        var stereo = new float[(Mixer.Rate + Length) * 2];
        mixer.Mix(stereo);
        var heard = Loudness.Weigh([.. Enumerable.Range(Mixer.Rate, Length).Select(i => stereo[i * 2])]);
        var tones = Spectrum.Measure(i => heard[i], Length, lowest: 40, perOctave: 12, count: 120);
        return tones.Max() / tones.Sum();
    }

    private static void PrintMostAlike(Sound[] sounds)
    {
        var faces = sounds.Select(sound => (sound.Name, Face: FaceOf(sound.Variants[0]))).ToArray();
        var (one, other, least) = ("", "", double.MaxValue);
        for (var a = 0; a < faces.Length; a++)
        {
            for (var b = a + 1; b < faces.Length; b++)
            {
                var apart = Math.Sqrt(faces[a].Face.Zip(faces[b].Face, (x, y) => (x - y) * (x - y)).Average());
                (one, other, least) = apart < least ? (faces[a].Name, faces[b].Name, apart) : (one, other, least);
            }
        }

        Figures.Print("most alike", least, $"({one}, {other})");
    }

    /// <summary>What the ear may remember of a sound, 40 dB deep.</summary>
    private static double[] FaceOf(short[] samples)
    {
        var face = Looks.SelectMany(start => Spectrum.Measure(
            i => start + i < samples.Length ? samples[start + i] / 32768.0 : 0, 4096, lowest: 100, perOctave: 3, count: 22))
            .Select(energy => 10 * Math.Log10(energy + 1e-9)).ToArray();
        var top = face.Max();
        return [.. face.Select(value => Math.Max(0, value - top + 40))];
    }
}
