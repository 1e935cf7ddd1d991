using System.Collections.Immutable;

namespace Zell.Engine.Desktop;

/// <summary>How the numbers of a vertex are stored. The small ones arrive in the shader as 0..1 or -1..1.</summary>
public enum VertexFormat
{
    Float2,
    Float3,
    Float4,
    Byte4,
    SignedByte4,
}

/// <summary>One input of the vertex shader: its location there, and where it lies in a vertex.</summary>
public readonly record struct VertexElement(int Location, VertexFormat Format, int Offset);

/// <summary>What a vertex is made of.</summary>
public sealed record VertexLayout(int Size, params ImmutableArray<VertexElement> Elements);
