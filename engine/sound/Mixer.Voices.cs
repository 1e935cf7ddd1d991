using System.Numerics;

namespace Zell.Engine.Sound;

/// <summary>Who may sound, and who has to give way.</summary>
public sealed partial class Mixer
{
    /// <summary>Voices that are pushed out need a moment to fade.</summary>
    private const int Spare = 8;

    private readonly Voice[] voices = new Voice[MostVoices + Spare];
    private Voice nobody;

    /// <summary>A free voice, or that of the least important sound, which fades out in a spare one; -1 if the sound has to be passed over.</summary>
    private int Take(in Wish wish, int group, bool isLoop)
    {
        var loud = wish.Volume * (wish.IsPlaced ? NearnessOf(groups[group], Vector3.Distance(wish.Place, ear)) : 1);
        if (loud < 0.004f)
        {
            return -1;
        }

        var (free, victim) = FindRoom(group);

        // A new blow may push out a somewhat louder one, since its start is what counts; a loop must be louder, or two would take turns.
        if (free < 0 || (victim >= 0 && !MayPushOut(voices[victim], groups[group].Rank, loud * (isLoop ? 0.7f : 1.5f))))
        {
            Refused++;
            return -1;
        }

        if (victim >= 0)
        {
            voices[victim].Fade = 0.25f;
        }

        voices[free] = new Voice
        {
            Id = wish.Id,
            Group = group,
            Rank = groups[group].Rank,
            Volume = wish.Volume,
            Step = wish.Pitch,
            Pan = wish.Pan,
            Place = wish.Place,
            IsPlaced = wish.IsPlaced,
            IsLoop = isLoop,
            IsNew = true,
        };
        return free;
    }

    /// <summary>A voice that nobody has, and the one that must end for another sound of the group; -1 for none.</summary>
    private (int Free, int Victim) FindRoom(int group)
    {
        var (inGroup, all, free, worst, quietest) = (0, 0, -1, -1, -1);
        for (var index = 0; index < voices.Length; index++)
        {
            ref var voice = ref voices[index];
            if (voice.IsFree)
            {
                free = index;
                continue;
            }

            if (voice.Fade > 0)
            {
                continue;
            }

            all++;
            if (voice.Group == group)
            {
                inGroup++;
                quietest = quietest < 0 || voice.Loudness < voices[quietest].Loudness ? index : quietest;
            }

            worst = worst < 0 || IsLess(voice, voices[worst]) ? index : worst;
        }

        return (free, inGroup >= groups[group].Most ? quietest : all >= MostVoices ? worst : -1);
    }

    private static bool IsLess(in Voice voice, in Voice other) =>
        voice.Rank < other.Rank || (voice.Rank == other.Rank && voice.Loudness < other.Loudness);

    private static bool MayPushOut(in Voice voice, int rank, float loudness) =>
        voice.Rank < rank || (voice.Rank == rank && voice.Loudness <= loudness);

    private static float NearnessOf(SoundGroup group, float distance)
    {
        var far = Math.Clamp(distance / group.Far, 0, 1);
        var left = 1 - (far * far);
        return left * left / (1 + (Math.Max(0, distance - group.Near) / group.Near));
    }

    private ref Voice Find(int id)
    {
        foreach (ref var voice in voices.AsSpan())
        {
            if (voice.Id == id && !voice.IsFree)
            {
                return ref voice;
            }
        }

        return ref nobody;
    }

    private struct Voice
    {
        internal int Id;
        internal short[]? Samples;
        internal EngineSound? Engine;
        internal EngineRun Run;
        internal int Group;
        internal int Rank;
        internal double At;

        // As asked for.
        internal float Volume;
        internal float Step;
        internal float Pan;
        internal float Speed;
        internal float Gas;
        internal Vector3 Place;
        internal bool IsPlaced;
        internal bool IsLoop;

        // As heard at the last block's end.
        internal float Left;
        internal float Right;
        internal float Low;
        internal float Blend;
        internal float Distance;
        internal float Closing;
        internal bool IsNew;

        /// <summary>What it loses in each block; 0 while it plays on.</summary>
        internal float Fade;

        internal readonly bool IsFree => Samples is null && Engine is null;

        internal readonly float Loudness => IsNew ? Volume : (Left + Right) * 0.7071f;

        internal void Free() => (Samples, Engine, Id) = (null, null, 0);
    }
}
