using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>A part of the world, or all of it, in which cameras see with other settings.</summary>
public sealed class Volume : Behaviour
{
    /// <summary>Everywhere; else inside the box.</summary>
    public bool IsGlobal { get; set; } = true;

    /// <summary>Edges of the box around the object, in its own space.</summary>
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>How far outside the box its settings fade away.</summary>
    public float BlendDistance { get; set; }

    /// <summary>How much of its settings counts, 0 to 1.</summary>
    public float Weight { get; set; } = 1;

    /// <summary>Higher ones have the last word.</summary>
    public float Priority { get; set; }

    public VolumeProfile? Profile { get; set; }

    /// <summary>How strongly a camera at that place feels the volume, 0 to 1.</summary>
    public float WeightAt(Vector3 place)
    {
        var weight = Math.Clamp(Weight, 0, 1);
        if (IsGlobal || weight == 0)
        {
            return weight;
        }

        // The distance is measured in the world, also where the box is scaled.
        var inside = Vector3.Transform(place, Transform.WorldToLocal);
        var nearest = Vector3.Clamp(inside, Size * -0.5f, Size * 0.5f);
        var distance = Vector3.Distance(place, Vector3.Transform(nearest, Transform.LocalToWorld));
        return distance <= 1e-4f ? weight : weight * Math.Clamp(1 - (distance / Math.Max(BlendDistance, 1e-6f)), 0, 1);
    }

    protected override void OnEnable() => RenderWorld.Current.Add(this);

    protected override void OnDisable() => RenderWorld.Current.Remove(this);
}
