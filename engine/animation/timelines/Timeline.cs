using Zell.Engine.Content;

namespace Zell.Engine.Animation;

/// <summary>
/// What several objects do over one span of time, each on a track of its own. A <see cref="TimelineDirector"/> plays it; the asset
/// itself never changes.
/// </summary>
public sealed class Timeline : DataAsset
{
    /// <summary>In seconds; without it, until the last clip or marker.</summary>
    public float? Length { get; set; }

    public bool Loops { get; set; }

    public List<TimelineTrack> Tracks { get; set; } = [];

    /// <summary>In the order of their times.</summary>
    public List<TimelineMarker> Markers { get; set; } = [];

    public float Duration => Length ?? Math.Max(
        Tracks.Select(track => track.End).DefaultIfEmpty().Max(),
        Markers.Select(marker => marker.Time).DefaultIfEmpty().Max());
}

/// <summary>A moment of a timeline that others ask for or are told of.</summary>
[Authored]
public sealed class TimelineMarker
{
    public float Time { get; set; }

    /// <summary>Whether the director waits here until it is told to play on.</summary>
    public bool Holds { get; set; }

    /// <summary>Which of the director's signals goes out here.</summary>
    public string Signal { get; set; } = "";
}
