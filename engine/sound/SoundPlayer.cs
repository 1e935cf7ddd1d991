using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Engine.Storage;

namespace Zell.Engine.Sound;

/// <summary>
/// Plays sounds by their names. Until a program has loaded the banks, as a server never does, and for names that nobody knows, it is
/// silent.
/// </summary>
public sealed class SoundPlayer
{
    /// <summary>The label of all banks.</summary>
    private const string Folder = "sounds";

    private readonly ContentSystem content;
    private readonly Preferences preferences;
    private readonly Dictionary<string, Sound> sounds = [];
    private readonly Dictionary<string, EngineSound> engines = [];
    private readonly HashSet<string> missing = [];
    private readonly List<(MusicTrack Track, int Id)> tracks = [];
    private LoadOperation<SoundBank>? piece;
    private Mixer? mixer;
    private float tension;
    private int banksToCome;

    internal SoundPlayer(ContentSystem content, Preferences preferences, FrameLoop loop)
    {
        (this.content, this.preferences) = (content, preferences);
        loop.Append(FramePhase.PreLateUpdate, typeof(SoundPlayer), Update);
    }

    /// <summary>The mixer, once there are sounds.</summary>
    public Mixer? Mixer => Volatile.Read(ref mixer);

    /// <summary>Whether there is somebody to hear anything. Only then sounds are worth loading.</summary>
    public bool IsHeard { get; set; }

    /// <summary>Loads all sounds but the music.</summary>
    /// <inheritdoc cref="SoundBank.Register"/>
    public void Load(DataFolder? delivered = null)
    {
        SoundBank.Register(content, delivered);
        var groups = content.Load<SoundBank>($"{Folder}/groups");
        groups.Completed += done => Volatile.Write(ref mixer, done.Result is { } bank ? new Mixer(bank.Groups) : null);
        foreach (var location in content.LocateAll(Folder, typeof(SoundBank)))
        {
            if (location.Entry.Key.Count(letter => letter == '/') == 1)
            {
                banksToCome++;
                content.Load<SoundBank>(location.Entry.Key).Completed += Add;
            }
        }
    }

    /// <summary>Fills left and right in turns. The sound card asks for it on a thread of its own.</summary>
    public void Mix(Span<float> leftAndRight)
    {
        if (Mixer is { } loaded)
        {
            loaded.Mix(leftAndRight);
        }
        else
        {
            leftAndRight.Clear();
        }
    }

    /// <inheritdoc cref="Mixer.Play(Sound, Vector3?, float, float, int, float)"/>
    public int Play(string name, Vector3? place = null, float volume = 1, float pitch = 1, int variant = -1) =>
        Find(sounds, name) is { } sound ? Mixer?.Play(sound, place, volume, pitch, variant) ?? 0 : 0;

    public int PlayEngine(string name, Vector3 place) =>
        Find(engines, name) is { } engine ? Mixer?.Play(engine, place) ?? 0 : 0;

    /// <summary>The piece of music that plays, or is to play as soon as it has been loaded; nothing without any.</summary>
    public string Music { get; private set; } = "";

    /// <summary>Begins a piece of music; the one before fades.</summary>
    public void PlayMusic(string name)
    {
        StopMusic();
        Music = name;
        piece = Mixer is null ? null : content.Load<SoundBank>($"{Folder}/music/{name}");
    }

    public void StopMusic()
    {
        foreach (var (_, id) in tracks)
        {
            Mixer?.Stop(id, 1.5f);
        }

        Music = "";
        tracks.Clear();
        piece?.Release();
        piece = null;
    }

    /// <summary>Lets tracks of the music join and leave, from 0, calm, to 1.</summary>
    public void SetTension(float value) => tension = value;

    /// <summary>A name that no bank has is told once. The empty one stands for silence.</summary>
    private T? Find<T>(Dictionary<string, T> known, string name)
        where T : class
    {
        if (known.TryGetValue(name, out var found))
        {
            return found;
        }

        if (name.Length > 0 && Mixer is not null && banksToCome == 0 && missing.Add(name))
        {
            EngineLog.Warning($"There is no sound '{name}'.");
        }

        return null;
    }

    private void Add(LoadOperation<SoundBank> loaded)
    {
        banksToCome--;
        foreach (var sound in loaded.Result?.Sounds ?? [])
        {
            sounds[sound.Name] = sound;
        }

        foreach (var engine in loaded.Result?.Engines ?? [])
        {
            engines[engine.Name] = engine;
        }
    }

    private void Update()
    {
        if (Mixer is not { } loaded)
        {
            return;
        }

        // The players' switches: 1, or 0 for off.
        var isOn = preferences.GetNumber("sound", 1);
        foreach (var group in loaded.Groups)
        {
            loaded.SetGroup(group.Name, group.Name == "music" ? preferences.GetNumber("music", 1) : isOn);
        }

        if (tracks.Count == 0 && piece is { Status: LoadStatus.Succeeded, Result: { } music })
        {
            // All in one frame, or they would never meet.
            foreach (var track in music.Tracks)
            {
                tracks.Add((track, loaded.Play(track.Sound, volume: 0.01f, pan: track.Pan)));
            }
        }

        foreach (var (track, id) in tracks)
        {
            loaded.Set(id, tension >= track.From && tension < track.Until ? 1 : 0);
        }
    }
}
