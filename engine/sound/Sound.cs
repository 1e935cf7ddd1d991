namespace Zell.Engine.Sound;

/// <summary>Sounds that matter alike.</summary>
public sealed class SoundGroup
{
    public required string Name { get; init; }

    /// <summary>A higher rank may take the voice of a lower one.</summary>
    public int Rank { get; init; }

    /// <summary>Voices at once.</summary>
    public int Most { get; init; }

    /// <summary>Up to here a sound has its full loudness.</summary>
    public float Near { get; init; }

    /// <summary>From here on it isn't heard.</summary>
    public float Far { get; init; }

    /// <summary>The share of their loudness that other groups keep while one of these sounds.</summary>
    public IReadOnlyDictionary<string, float> Hushes { get; init; } = new Dictionary<string, float>();
}

/// <summary>What can be heard for one reason.</summary>
public sealed class Sound
{
    /// <summary>Its subject and its own name, such as "coin.pick".</summary>
    public required string Name { get; init; }

    public required string Group { get; init; }

    public bool IsLoop { get; init; }

    /// <summary>The same sound, never quite the same; of a sound that rises one for each note.</summary>
    public required IReadOnlyList<short[]> Variants { get; init; }
}

/// <summary>An engine from standing to top speed: a few loops that hold whole strokes, so that they stay in step while they blend.</summary>
public sealed class EngineSound
{
    public required string Name { get; init; }

    public int Gears { get; init; }

    public required IReadOnlyList<EngineLayer> Layers { get; init; }
}

/// <param name="Strokes">How many the loop holds.</param>
/// <param name="Samples">The loop.</param>
public sealed record EngineLayer(int Strokes, short[] Samples)
{
    /// <summary>Strokes a second.</summary>
    public float Rate => (float)((double)Strokes * Mixer.Rate / Samples.Length);
}

/// <summary>One voice of a piece of music. It joins and leaves with the tension.</summary>
public sealed class MusicTrack
{
    public float From { get; init; }

    public float Until { get; init; }

    public float Pan { get; init; }

    public required Sound Sound { get; init; }
}
