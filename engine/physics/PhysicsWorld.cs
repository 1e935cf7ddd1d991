using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>
/// Bodies that move, meet and are asked for by rays. Whoever owns it steps it as often as he likes. Its whole state lies in
/// <see cref="Bodies"/>, <see cref="Velocities"/> and <see cref="Motions"/>: copy these out, write them back, call
/// <see cref="Refresh"/>, and the next steps repeat themselves to the last bit.
/// </summary>
public sealed partial class PhysicsWorld
{
    private RigidBody[] bodies = new RigidBody[64];
    private BodyVelocity[] velocities = new BodyVelocity[64];
    private BodyMotion[] motions = new BodyMotion[64];
    private Piece[] pieces = new Piece[64];
    private int pieceCount;

    /// <summary>The dynamic bodies come first; from this index on all bodies are static.</summary>
    public int DynamicCount { get; private set; }

    public int BodyCount { get; private set; }

    public StaticLevel Level { get; private set; } = StaticLevel.Empty;

    public Span<RigidBody> Bodies => bodies.AsSpan(0, BodyCount);

    /// <summary>How the dynamic bodies move, by body index.</summary>
    public Span<BodyVelocity> Velocities => velocities.AsSpan(0, DynamicCount);

    /// <inheritdoc cref="Velocities"/>
    public Span<BodyMotion> Motions => motions.AsSpan(0, DynamicCount);

    /// <summary>The convex shapes of the dynamic bodies, in the order of these.</summary>
    internal ReadOnlySpan<Piece> Pieces => pieces.AsSpan(0, pieceCount);

    /// <summary>Forgets all bodies, to be filled again with <see cref="Add"/> and <see cref="Build"/>.</summary>
    public void Clear()
    {
        Bodies.Clear();
        BodyCount = DynamicCount = pieceCount = 0;
        Level = StaticLevel.Empty;
    }

    /// <summary>Adds a dynamic body behind the others and returns its index.</summary>
    public int Add(in RigidBody body, in BodyVelocity velocity, in BodyMotion motion)
    {
        Reserve(DynamicCount + 1);
        bodies[DynamicCount] = body;
        velocities[DynamicCount] = velocity;
        motions[DynamicCount] = motion;
        BodyCount = DynamicCount + 1;
        return DynamicCount++;
    }

    /// <summary>Puts the level behind the dynamic bodies and makes the world ready to be stepped and asked.</summary>
    public void Build(StaticLevel level)
    {
        Level = level;
        BodyCount = DynamicCount + level.Bodies.Length;
        Reserve(BodyCount);
        level.Bodies.CopyTo(bodies.AsSpan(DynamicCount));
        Refresh();
    }

    /// <summary>
    /// Brings the shapes to where their bodies are. Call it when poses or colliders were written and a query follows; a step
    /// does it by itself, before and after. Shapes that already stand right cost next to nothing.
    /// </summary>
    public void Refresh()
    {
        pieceCount = 0;
        for (var body = 0; body < DynamicCount; body++)
        {
            if (bodies[body].Collider is { } collider)
            {
                foreach (var shape in collider.Shapes)
                {
                    AddPiece(shape, body);
                }
            }
        }
    }

    /// <summary>The index of the entity's body, or -1.</summary>
    public int IndexOf(Entity entity)
    {
        for (var index = 0; index < BodyCount; index++)
        {
            if (bodies[index].Entity == entity)
            {
                return index;
            }
        }

        return -1;
    }

    private void AddPiece(ConvexShape shape, int body)
    {
        if (pieceCount == pieces.Length)
        {
            Array.Resize(ref pieces, pieceCount * 2);
        }

        ref var piece = ref pieces[pieceCount++];
        piece.Body = body;
        piece.Shape ??= new PlacedShape();
        piece.Shape.Place(shape, bodies[body].Pose);
    }

    private void Reserve(int count)
    {
        if (count > bodies.Length)
        {
            var size = Math.Max(count, bodies.Length * 2);
            Array.Resize(ref bodies, size);
            Array.Resize(ref velocities, size);
            Array.Resize(ref motions, size);
        }
    }

    internal struct Piece
    {
        internal PlacedShape Shape;
        internal int Body;
    }
}
