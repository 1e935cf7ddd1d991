using System.Numerics;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>
/// A level as its file describes it. With twins, everything also stands a second time, turned half a circle around the middle and
/// with the teams exchanged, except what is single: so both teams find the same ground.
/// </summary>
internal sealed class LevelSource
{
    /// <summary>What players call it.</summary>
    public string Name { get; set; } = "";

    public bool Twins { get; set; }

    /// <summary>Ground, walls and whatever else is part of the building: all of it solid.</summary>
    public Part[] Pieces { get; set; } = [];

    /// <summary>Lines and lights, only to be seen, at most 6 cm high where one drives.</summary>
    public Part[] Markings { get; set; } = [];

    public PlacedModel[] Models { get; set; } = [];

    public PlacedTemplate[] Entities { get; set; } = [];

    public SkylineSource? Skyline { get; set; }
}

/// <summary>A model that stands in a level and never moves.</summary>
internal sealed class PlacedModel
{
    /// <summary>Where it is placed.</summary>
    internal JsonValue? Json { get; set; }

    /// <summary>Its key.</summary>
    public string Model { get; set; } = "";

    public Vector3 At { get; set; }

    /// <summary>Degrees to the right.</summary>
    public float Turn { get; set; }

    public bool Single { get; set; }

    /// <summary>Only there to be looked at: slow machines may leave it out.</summary>
    public bool Detail { get; set; }
}

/// <summary>The houses around a level.</summary>
internal sealed class SkylineSource
{
    public int Seed { get; set; }

    public int Houses { get; set; }

    /// <summary>The distance of the nearest houses.</summary>
    public float From { get; set; }

    public float To { get; set; }

    /// <summary>The height of the street.</summary>
    public float Street { get; set; }
}
