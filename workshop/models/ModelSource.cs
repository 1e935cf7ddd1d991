using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A model as its file describes it.</summary>
internal sealed class ModelSource
{
    internal SourceFile? File { get; init; }

    public Part[] Parts { get; set; } = [];

    /// <summary>What is painted on the ground around it: only the upper side of thin parts is seen.</summary>
    public Part[] Markings { get; set; } = [];

    /// <summary>The vehicle's own "body" and "accent", as #RRGGBB.</summary>
    public Dictionary<string, string> Colours { get; set; } = [];

    /// <summary>The height of the ground at rest, seen from the origin.</summary>
    public float Ground { get; set; }

    public WheelsSource? Wheels { get; set; }

    /// <summary>Parts that move by themselves, by name.</summary>
    public Dictionary<string, MovingSource> Moving { get; set; } = [];

    /// <summary>Places for the pilot, the gadget and so on.</summary>
    public Dictionary<string, Vector3> Points { get; set; } = [];
}

internal sealed class MovingSource
{
    /// <summary>The point about which it turns.</summary>
    public Vector3 Pivot { get; set; }

    /// <summary>Where they are at rest, seen from the model's origin as all others.</summary>
    public Part[] Parts { get; set; } = [];
}

internal sealed class WheelsSource
{
    /// <summary>The axles in the order of the suspension points: clockwise from above, front left first.</summary>
    public Vector3[] At { get; set; } = [];

    public float Radius { get; set; }

    /// <summary>One wheel around its axle, outer side +x.</summary>
    public Part[] Parts { get; set; } = [];
}
