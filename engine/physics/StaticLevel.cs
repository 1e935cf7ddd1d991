namespace Zell.Engine.Physics;

/// <summary>All that never moves. Built once for a level and only read afterwards, so that any number of worlds share it.</summary>
public sealed class StaticLevel
{
    private readonly RigidBody[] bodies;

    public StaticLevel(ReadOnlySpan<RigidBody> bodies) => this.bodies = bodies.ToArray();

    public static StaticLevel Empty { get; } = new([]);

    public ReadOnlySpan<RigidBody> Bodies => bodies;
}
