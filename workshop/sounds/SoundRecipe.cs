using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>One sound: parts that are added up, then brought to the loudness of its group.</summary>
internal sealed class SoundRecipe
{
    public string Group { get; set; } = "";

    public SoundPart[] Parts { get; set; } = [];

    /// <summary>The same parts with another seed.</summary>
    public int Variants { get; set; } = 1;

    /// <summary>Semitones up or down between variants.</summary>
    public double Vary { get; set; } = 0.6;

    /// <summary>One variant for each note: whoever plays several in a row takes the next each time.</summary>
    public string? Rise { get; set => field = Pitch.Check(value); }

    /// <summary>In seconds; 0 plays once.</summary>
    public double Loop { get; set; }

    /// <summary>The share of early echo.</summary>
    public double Room { get; set; }

    /// <summary>In dB beside the group's loudness.</summary>
    public double Trim { get; set; }
}

/// <summary>Exactly one of Struck, Blown and Noise says what makes the tone; the rest says how.</summary>
internal sealed record SoundPart
{
    /// <summary>A material.</summary>
    public SoundMaterial? Struck { get; set; }

    /// <summary>An instrument.</summary>
    public SoundMaterial? Blown { get; set; }

    /// <summary>The middle of the band in Hz, and where it moves to.</summary>
    public double[]? Noise { get; set; }

    /// <summary>The width of the band in octaves.</summary>
    public double Wide { get; set; } = 1;

    /// <summary>"F5", or "440" for Hz; several with blanks come one after another.</summary>
    public string Note { get; set => field = Pitch.Check(value); } = "F4";

    /// <summary>Slides there.</summary>
    public string? To { get; set => field = Pitch.Check(value); }

    /// <summary>In so many seconds; 0 is its whole length.</summary>
    public double In { get; set; }

    /// <summary>Of the pitch: times a second, semitones.</summary>
    public double[]? Wobble { get; set; }

    /// <summary>Of the loudness: times a second, depth from 0 to 1.</summary>
    public double[]? Tremble { get; set; }

    public double At { get; set; }

    /// <summary>In dB.</summary>
    public double Gain { get; set; }

    /// <summary>Struck with felt, 0, to steel, 1.</summary>
    public double Hard { get; set; } = 0.5;

    /// <summary>Times the material's own ringing.</summary>
    public double Ring { get; set; } = 1;

    public double Attack { get; set; } = 0.005;

    public double Length { get; set; }

    public double Fade { get; set; } = 0.05;

    public int Times { get; set; } = 1;

    /// <summary>Seconds between repetitions, and between several notes.</summary>
    public double Every { get; set; }

    /// <summary>Each gap is this times the last.</summary>
    public double Quicken { get; set; } = 1;

    /// <summary>Semitones more each time.</summary>
    public double Step { get; set; }

    /// <summary>Decibels more each time.</summary>
    public double Swell { get; set; }

    /// <summary>Chance in time and force: 0 a machine, 1 a heap.</summary>
    public double Loose { get; set; }

    /// <summary>Semitones by chance.</summary>
    public double Scatter { get; set; }
}

/// <summary>What is struck, as its modes; or what is blown, as a row of harmonics. Recipes name it.</summary>
internal sealed class SoundMaterial : DataAsset
{
    /// <summary>Each as ratio, level, and seconds to -60 dB, for the note <see cref="At"/>.</summary>
    public double[][] Modes { get; set; } = [];

    public string At { get; set => field = Pitch.Check(value); } = "F5";

    /// <summary>Ringing shortens by the pitch to this power.</summary>
    public double Damp { get; set; } = 0.5;

    /// <summary>Semitones beside the note at the start.</summary>
    public double Bend { get; set; }

    /// <summary>The level of the touch itself.</summary>
    public double Tap { get; set; }

    /// <summary>Blown: the level falls with the number of the harmonic to this power.</summary>
    public double Slope { get; set; } = 1;

    /// <summary>Blown: the level of the even harmonics.</summary>
    public double Even { get; set; } = 1;

    /// <summary>Blown: several are never quite in tune.</summary>
    public int Players { get; set; } = 1;

    /// <summary>Blown: the highest harmonics at full breath, in Hz.</summary>
    public double Bright { get; set; } = 3000;
}

/// <summary>Sounds that matter alike, and how loud they are.</summary>
internal sealed class SoundGroupRecipe
{
    /// <summary>The loudest 400 ms near the ear, in LUFS.</summary>
    public double Loud { get; set; } = -24;

    public int Rank { get; set; }

    public int Most { get; set; } = 4;

    public float Near { get; set; } = 12;

    public float Far { get; set; } = 90;

    /// <summary>What other groups lose meanwhile, in dB.</summary>
    public Dictionary<string, double> Hush { get; set; } = [];
}

/// <summary>An engine is strokes on a body: the body keeps its tones, only the strokes come faster.</summary>
internal sealed class EngineRecipe
{
    /// <summary>A second: standing, and at top speed.</summary>
    public double[] Strokes { get; set; } = [];

    public int Gears { get; set; } = 3;

    /// <summary>The force of each stroke in turn, in dB.</summary>
    public double[] Beat { get; set; } = [0];

    /// <summary>How uneven the strokes are.</summary>
    public double Loose { get; set; } = 0.15;

    /// <summary>Its tones, each as Hz, level, and seconds to -60 dB.</summary>
    public double[][] Body { get; set; } = [];

    /// <summary>The breath of a stroke: Hz, level.</summary>
    public double[] Puff { get; set; } = [500, 0];

    /// <summary>The material of a clockwork, struck so many times a stroke.</summary>
    public SoundMaterial? Tick { get; set; }

    public string TickNote { get; set => field = Pitch.Check(value); } = "F6";

    public double TickGain { get; set; } = -20;

    public int Ticks { get; set; } = 2;

    public double Trim { get; set; }
}

/// <summary>
/// A piece of music: tracks of bars. Each is as long as its own pattern; all start together and so stay together. A bar is text whose
/// tokens share it evenly: "F4+A4" is a chord, "." silence, "-" holds, "!" is loud, "?" soft.
/// </summary>
internal sealed class MusicRecipe
{
    public double Tempo { get; set; } = 120;

    /// <summary>The share of an eighth that the off-beat comes late.</summary>
    public double Swing { get; set; }

    public Dictionary<string, TrackRecipe> Tracks { get; set; } = [];
}

internal sealed class TrackRecipe
{
    /// <summary>The instrument of the notes.</summary>
    public SoundPart? Play { get; set; }

    /// <summary>Or a part for each letter.</summary>
    public Dictionary<string, SoundPart>? Kit { get; set; }

    public Dictionary<string, string> Bars { get; set; } = [];

    public string Order { get; set; } = "";

    /// <summary>In dB beside the loudness of music.</summary>
    public double Trim { get; set; }

    public double Pan { get; set; }

    /// <summary>It plays while the tension is at least this.</summary>
    public double From { get; set; }

    public double Until { get; set; } = 9;

    public double Room { get; set; } = 0.12;
}
