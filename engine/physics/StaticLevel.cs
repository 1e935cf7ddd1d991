namespace Zell.Engine.Physics;

/// <summary>All that never moves. Built once for a level and only read afterwards, so that any number of worlds share it.</summary>
public sealed class StaticLevel
{
    private readonly RigidBody[] bodies;

    /// <summary>Places the colliders of some bodies for good.</summary>
    public StaticLevel(ReadOnlySpan<RigidBody> bodies)
    {
        this.bodies = bodies.ToArray();
        var surface = new LevelSurface();
        var shapes = new List<LevelShape>();
        for (var index = 0; index < bodies.Length; index++)
        {
            if (bodies[index].Collider is not { } collider)
            {
                continue;
            }

            if (collider.Mesh is { } mesh)
            {
                surface.Add(mesh, bodies[index].Pose, index);
            }

            foreach (var shape in collider.Shapes)
            {
                var placed = new PlacedShape();
                placed.Place(shape, bodies[index].Pose);
                shapes.Add(new LevelShape(placed, index));
            }
        }

        Triangles = surface.Connect();
        Shapes = [.. shapes];
        Tree = new BoundingTree(Triangles.Select(triangle => triangle.Bounds).Concat(shapes.Select(shape => shape.Shape.Bounds)));
    }

    public static StaticLevel Empty { get; } = new([]);

    public ReadOnlySpan<RigidBody> Bodies => bodies;

    internal LevelTriangle[] Triangles { get; }

    internal LevelShape[] Shapes { get; }

    /// <summary>Numbers the triangles first, then the shapes.</summary>
    internal BoundingTree Tree { get; }

    /// <summary>The body of an item of the tree, and its shape unless it is a triangle.</summary>
    internal (int Body, PlacedShape? Shape) ItemAt(int item) => item < Triangles.Length
        ? (Triangles[item].Body, null)
        : (Shapes[item - Triangles.Length].Body, Shapes[item - Triangles.Length].Shape);

    /// <param name="Shape">Where it stands.</param>
    /// <param name="Body">The body that it belongs to, by its place in the level.</param>
    internal readonly record struct LevelShape(PlacedShape Shape, int Body);
}
