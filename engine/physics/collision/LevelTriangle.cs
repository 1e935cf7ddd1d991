using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>A triangle of the static level, with what it must know of its neighbours.</summary>
internal struct LevelTriangle
{
    internal Vector3 A;
    internal Vector3 B;
    internal Vector3 C;
    internal Vector3 Normal;

    /// <summary>The edges AB, BC and CA.</summary>
    internal ThreeEdges Edges;

    /// <summary>The body that it belongs to, by its place in the level.</summary>
    internal int Body;

    internal readonly Bounds Bounds => new(Vector3.Min(A, Vector3.Min(B, C)), Vector3.Max(A, Vector3.Max(B, C)));

    /// <summary>The corner at which an edge begins.</summary>
    internal readonly Vector3 StartOf(int edge) => edge == 0 ? A : edge == 1 ? B : C;

    internal struct Edge
    {
        /// <summary>Points away from the triangle, in its plane.</summary>
        internal Vector3 Outward;

        internal EdgeKind Kind;

        /// <summary>The cosine between the normals of the triangle and of its neighbour.</summary>
        internal float Bend;
    }

    [InlineArray(3)]
    internal struct ThreeEdges
    {
        private Edge first;
    }
}

/// <summary>What lies beyond the edge of a triangle.</summary>
internal enum EdgeKind : byte
{
    /// <summary>Nothing.</summary>
    Border,

    /// <summary>A neighbour that falls away: the edge sticks out and can be hit.</summary>
    Ridge,

    /// <summary>A neighbour that goes on level or rises: nothing can hit the edge itself.</summary>
    Flat,
}
