using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>A thing to be seen: its meshes and the places on it that the game needs.</summary>
public sealed record ModelData
{
    /// <summary>The whole of a thing; of a vehicle, all but the wheels.</summary>
    public const string Body = "body";

    /// <summary>Of a model with moving parts: what doesn't move. Each of the others has a mesh of its name.</summary>
    public const string Fixed = "fixed";

    /// <summary>One wheel around its axle, outer side +x; the left ones are turned by half a circle.</summary>
    public const string Wheel = "wheel";

    /// <summary>Lines and lights on a level's ground: they cast no shadow.</summary>
    public const string Markings = "markings";

    /// <summary>Of a level: what slow machines may leave out.</summary>
    public const string Details = "details";

    /// <summary>The city around a level.</summary>
    public const string Skyline = "skyline";

    public required IReadOnlyDictionary<string, MeshData> Meshes { get; init; }

    /// <summary>Where a vehicle carries things, by name: pilot, gadget, mark, exhaust, muzzle.</summary>
    public IReadOnlyDictionary<string, Vector3> Points { get; init; } = new Dictionary<string, Vector3>();

    /// <summary>The points about which its moving parts turn, by name.</summary>
    public IReadOnlyDictionary<string, Vector3> Pivots { get; init; } = new Dictionary<string, Vector3>();

    /// <summary>The colours of the thing itself, in linear light.</summary>
    public Vector3 BodyColour { get; init; } = Vector3.One;

    public Vector3 AccentColour { get; init; } = Vector3.One;

    /// <summary>The height of the ground seen from the origin, when the thing stands at rest.</summary>
    public float Ground { get; init; }

    /// <summary>Axles at rest, in the order of the suspension points: clockwise from above, front left first.</summary>
    public IReadOnlyList<Vector3> Wheels { get; init; } = [];

    public float WheelRadius { get; init; }
}
