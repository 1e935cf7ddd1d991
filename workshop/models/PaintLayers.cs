using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Lays paint onto the ground and onto the paint that is there already, each layer a few millimetres above the one below: in one
/// plane they would flicker, and wheels would sink into thick ones. What comes later lies on top.
/// </summary>
internal sealed class PaintLayers
{
    private const float Thickness = 0.004f;

    /// <summary>What lies farther below, or above, has nothing to do with the paint.</summary>
    private const float Deepest = 0.2f;
    private const float Highest = 0.03f;

    private readonly List<Layer> layers = [];

    private readonly record struct Layer(Vector2 From, Vector2 To, float Top);

    /// <summary>Takes in a flat piece of ground.</summary>
    public void AddGround(Part piece, Matrix4x4 place)
    {
        if (piece is { Shape: ShapeKind.Box, Turn: { X: 0, Z: 0 } })
        {
            layers.Add(LayerOf([-piece.Size / 2, piece.Size / 2], place));
        }
    }

    /// <summary>How much higher a painted surface must lie.</summary>
    public float Lift(Surface surface, Matrix4x4 place)
    {
        if (Vector3.TransformNormal(Vector3.UnitY, place).Y < 0.999f)
        {
            return 0;
        }

        var layer = LayerOf(surface.Points, place);
        var below = float.NegativeInfinity;
        foreach (var other in layers)
        {
            var overlaps = other.From.X < layer.To.X && other.To.X > layer.From.X && other.From.Y < layer.To.Y && other.To.Y > layer.From.Y;
            if (overlaps && other.Top - layer.Top is > -Deepest and < Highest)
            {
                below = MathF.Max(below, other.Top);
            }
        }

        var lift = float.IsFinite(below) ? below + Thickness - layer.Top : 0;
        layers.Add(layer with { Top = layer.Top + lift });
        return lift;
    }

    private static Layer LayerOf(IEnumerable<Vector3> points, Matrix4x4 place)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var point in points)
        {
            var placed = Vector3.Transform(point, place);
            (min, max) = (Vector3.Min(min, placed), Vector3.Max(max, placed));
        }

        return new Layer(new Vector2(min.X, min.Z), new Vector2(max.X, max.Z), max.Y);
    }
}
