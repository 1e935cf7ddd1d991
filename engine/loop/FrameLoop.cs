using System.Collections.Immutable;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Loop;

/// <summary>One callable of the frame loop. The tag says to readers of the loop what it belongs to.</summary>
public readonly record struct LoopEntry(Type? Tag, Action Run);

/// <summary>The phases of a frame, in the order in which they run.</summary>
public enum FramePhase
{
    /// <summary>Devices and network are read; worlds run their initialisation groups.</summary>
    Initialisation,

    /// <summary>Sessions first, then the behaviours of scene objects, step routines and animation.</summary>
    Update,

    /// <summary>The late update of behaviours, then what sessions do after everybody has seen the frame.</summary>
    PreLateUpdate,

    /// <summary>Cameras draw, then the interface.</summary>
    Render,
}

/// <summary>What runs in a frame: a list of callables per phase that anybody may read, edit and install.</summary>
public sealed class FrameLoop
{
    private readonly ImmutableArray<LoopEntry>[] phases =
        [.. Enum.GetValues<FramePhase>().Select(_ => ImmutableArray<LoopEntry>.Empty)];

    /// <summary>The entries of a phase. A change made while the phase runs counts from the next frame.</summary>
    public ImmutableArray<LoopEntry> this[FramePhase phase]
    {
        get => phases[(int)phase];
        set => phases[(int)phase] = value;
    }

    public void InsertFirst(FramePhase phase, Type? tag, Action run) => this[phase] = this[phase].Insert(0, new LoopEntry(tag, run));

    public void Append(FramePhase phase, Type? tag, Action run) => this[phase] = this[phase].Add(new LoopEntry(tag, run));

    /// <summary>Takes out the first entry that calls the same method on the same object.</summary>
    public bool Remove(FramePhase phase, Action run)
    {
        var entries = this[phase];
        for (var i = 0; i < entries.Length; i++)
        {
            if (entries[i].Run == run)
            {
                this[phase] = entries.RemoveAt(i);
                return true;
            }
        }

        return false;
    }

    internal void Run()
    {
        for (var phase = 0; phase < phases.Length; phase++)
        {
            RunPhase(phases[phase]);
        }
    }

    private static void RunPhase(ImmutableArray<LoopEntry> entries)
    {
        foreach (var entry in entries)
        {
            try
            {
                entry.Run();
            }
            catch (Exception exception)
            {
                // One broken part must not stop the others, nor the frames to come.
                EngineLog.Uncaught($"{entry.Tag?.Name ?? "A part"} of the frame failed.", exception);
            }
        }
    }
}
