using System.Numerics;

namespace Zell.Engine.Sound;

/// <summary>
/// What the game's thread wants. Its wishes lie in a ring from which the sound thread takes them, so neither ever waits for the other.
/// </summary>
public sealed partial class Mixer
{
    /// <summary>A power of two, as the counters run over in time.</summary>
    private const int RingSize = 1024;

    private readonly Wish[] wishes = new Wish[RingSize];
    private readonly int[] living = new int[MostVoices + Spare];
    private int made;
    private int taken;
    private int lastId;
    private int lastTakenId;

    private enum WishKind
    {
        Play,
        Drive,
        Set,
        Stop,
        Listen,
        SetGroup,
    }

    /// <summary>Tells of each sound that finds a voice, on the thread that mixes.</summary>
    public event Action<SoundStart>? Started;

    /// <summary>Starts a sound; without a place it is at the ear. Answers a number by which a loop is found again.</summary>
    /// <param name="sound">What to play.</param>
    /// <param name="place">Where it comes from.</param>
    /// <param name="volume">A share of its own loudness.</param>
    /// <param name="pitch">A factor.</param>
    /// <param name="variant">Which one; below 0 any but the last.</param>
    /// <param name="pan">From -1, left, to 1, right, for what has no place.</param>
    public int Play(Sound sound, Vector3? place = null, float volume = 1, float pitch = 1, int variant = -1, float pan = 0) =>
        Begin(new Wish { Sound = sound, Variant = variant, Volume = volume, Pitch = pitch, Pan = pan }, place);

    public int Play(EngineSound engine, Vector3? place = null, float volume = 1) =>
        Begin(new Wish { Engine = engine, Volume = volume, Pitch = 1 }, place);

    /// <summary>False once a loop was refused or pushed out: ask again while its cause lasts.</summary>
    public bool IsAlive(int id) => id > Volatile.Read(ref lastTakenId) || (id > 0 && Array.IndexOf(living, id) >= 0);

    /// <summary>Tells an engine where it is and how it goes, both as shares of the most.</summary>
    public void Drive(int id, Vector3 place, float speed, float gas) =>
        Add(new Wish { Kind = WishKind.Drive, Id = id, Place = place, Volume = speed, Pitch = gas });

    public void Set(int id, float volume, float pitch = 1) =>
        Add(new Wish { Kind = WishKind.Set, Id = id, Volume = volume, Pitch = pitch });

    public void Stop(int id, float seconds = 0.03f) => Add(new Wish { Kind = WishKind.Stop, Id = id, Volume = seconds });

    /// <summary>Puts the ear somewhere.</summary>
    public void Listen(Vector3 ear, Vector3 right) => Add(new Wish { Kind = WishKind.Listen, Place = ear, Right = right });

    /// <summary>How loud a whole group is, as the player wants it.</summary>
    public void SetGroup(string group, float volume) =>
        Add(new Wish { Kind = WishKind.SetGroup, Id = IndexOf(group), Volume = volume });

    private int Begin(in Wish wish, Vector3? place)
    {
        Add(wish with { Kind = WishKind.Play, Id = ++lastId, Place = place ?? default, IsPlaced = place is not null });
        return lastId;
    }

    private void Add(in Wish wish)
    {
        // If the sound thread stands still, what is over is dropped. Half of the ring is for beginnings and ends alone: a loop whose end
        // was lost would go on for ever. A number that is none would stay in the limiter, and nothing be heard again.
        var room = wish.Kind is WishKind.Play or WishKind.Stop ? RingSize : RingSize / 2;
        if (made - Volatile.Read(ref taken) < room && wish.IsFinite)
        {
            wishes[made & (RingSize - 1)] = wish;
            Volatile.Write(ref made, made + 1);
        }
    }

    private void TakeWishes()
    {
        for (var until = Volatile.Read(ref made); taken != until; Volatile.Write(ref taken, taken + 1))
        {
            ref var wish = ref wishes[taken & (RingSize - 1)];
            Carry(wish);
            wish = default;
        }
    }

    private void Carry(in Wish wish)
    {
        ref var voice = ref Find(wish.Id);
        switch (wish.Kind)
        {
            case WishKind.Play:
                Start(wish);
                break;
            case WishKind.Drive:
                (voice.Place, voice.Speed, voice.Gas) = (wish.Place, wish.Volume, wish.Pitch);
                break;
            case WishKind.Set:
                (voice.Volume, voice.Step) = (wish.Volume, wish.Pitch);
                break;
            case WishKind.Stop:
                voice.Fade = Math.Min(1, Block / (Math.Max(wish.Volume, 0.005f) * Rate));
                break;
            case WishKind.Listen:
                (ear, right) = (wish.Place, wish.Right);
                break;
            case WishKind.SetGroup when wish.Id >= 0:
                volumes[wish.Id] = wish.Volume;
                break;
        }
    }

    private void Start(in Wish wish)
    {
        var group = IndexOf(wish.Engine is null ? wish.Sound!.Group : "engine");
        if (group >= 0 && Take(wish, group, wish.Engine is not null || wish.Sound!.IsLoop) is >= 0 and var index)
        {
            ref var voice = ref voices[index];
            voice.Engine = wish.Engine;
            voice.Samples = wish.Engine is null ? wish.Sound!.Variants[Choose(wish)] : null;
            living[index] = wish.Id;
            Started?.Invoke(new SoundStart(
                wish.Engine?.Name ?? wish.Sound!.Name,
                wish.IsPlaced ? wish.Place : null,
                wish.Volume,
                wish.Sound is { IsLoop: false } ? voice.Samples : null,
                Master * wish.Volume * level[group] * volumes[group]));
        }

        Volatile.Write(ref lastTakenId, wish.Id);
    }

    /// <summary>By chance, but none twice in a row.</summary>
    private int Choose(in Wish wish)
    {
        var count = wish.Sound!.Variants.Count;
        if (wish.Variant >= 0 || count == 1)
        {
            return Math.Clamp(wish.Variant, 0, count - 1);
        }

        chance = (chance * 1664525) + 1013904223;
        lastVariant += 1 + (int)((chance >> 16) % (uint)(count - 1));
        return lastVariant %= count;
    }

    private int IndexOf(string group) => Array.FindIndex(groups, known => known.Name == group);

    private record struct Wish
    {
        internal WishKind Kind;
        internal int Id;
        internal Sound? Sound;
        internal EngineSound? Engine;
        internal Vector3 Place;
        internal Vector3 Right;
        internal bool IsPlaced;
        internal float Volume;
        internal float Pitch;
        internal float Pan;
        internal int Variant;

        internal readonly bool IsFinite =>
            float.IsFinite(Place.X + Place.Y + Place.Z + Right.X + Right.Y + Right.Z + Volume + Pitch + Pan);
    }
}

/// <param name="Name">What sounds.</param>
/// <param name="Place">Where, if it has a place.</param>
/// <param name="Volume">As it was asked for.</param>
/// <param name="Samples">Of what doesn't go on and on.</param>
/// <param name="Gain">What its samples are multiplied with at the ear.</param>
public readonly record struct SoundStart(string Name, Vector3? Place, float Volume, short[]? Samples, float Gain);
