using System.Diagnostics;

namespace Zell.Engine.Diagnostics;

/// <summary>A named part of the frame that is measured wherever it runs.</summary>
public sealed class FrameSection(string name)
{
    private long ticks;
    private int count;

    public string Name { get; } = name;

    /// <summary>Of the last frame.</summary>
    public long ElapsedNanoseconds { get; private set; }

    /// <summary>How often it ran in the last frame.</summary>
    public int Count { get; private set; }

    /// <summary>Measures until what it gives is disposed of.</summary>
    public Measurement Measure() => new(this, Stopwatch.GetTimestamp());

    internal void EndFrame()
    {
        (ElapsedNanoseconds, Count) = ((long)(ticks * (1e9 / Stopwatch.Frequency)), count);
        (ticks, count) = (0, 0);
    }

    public readonly struct Measurement : IDisposable
    {
        private readonly FrameSection section;
        private readonly long began;

        internal Measurement(FrameSection section, long began) => (this.section, this.began) = (section, began);

        public void Dispose()
        {
            section.ticks += Stopwatch.GetTimestamp() - began;
            section.count++;
        }
    }
}

/// <summary>The parts of the frame that somebody measures, by name.</summary>
public sealed class FrameSections
{
    private readonly List<FrameSection> sections = [];

    /// <summary>None if nobody measures such a part.</summary>
    public FrameSection? Find(string name) => sections.Find(section => section.Name == name);

    /// <summary>Made when it is first asked for, by whoever measures it.</summary>
    public FrameSection Add(string name)
    {
        var section = Find(name);
        if (section is null)
        {
            sections.Add(section = new FrameSection(name));
        }

        return section;
    }

    internal void EndFrame()
    {
        foreach (var section in sections)
        {
            section.EndFrame();
        }
    }
}
