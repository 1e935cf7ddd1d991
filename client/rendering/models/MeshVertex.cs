using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Clankers.Rendering;

/// <summary>A corner of triangles as the graphics card reads it: 32 bytes, packed numbers with x in the lowest byte.</summary>
/// <param name="Position">In metres, in the model's own space.</param>
/// <param name="Normal">Three signed bytes: -127 to 127 is -1 to 1.</param>
/// <param name="Colour">Red, green, blue as in #RRGGBB, then how much of the sky the point sees.</param>
/// <param name="Surface">Gloss, metal, an eighth of the glow, and the <see cref="PaintRole"/> as a plain number.</param>
/// <param name="Line">
/// On the edge of a painted line two signed bytes, x and z, say which way the line ends, and a third one its width, 127 being
/// <see cref="WidestLine"/>. Else nothing.
/// </param>
/// <param name="Surroundings">The colour of what lies beside such a line.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct MeshVertex(
    Vector3 Position, uint Normal, uint Colour, uint Surface, uint Line = 0, uint Surroundings = 0)
{
    public const int Size = 32;

    /// <summary>In metres.</summary>
    public const float WidestLine = 1;

    public PaintRole Role => (PaintRole)(Surface >> 24);
}

/// <summary>Whose colour a painted surface shows.</summary>
public enum PaintRole : byte
{
    /// <summary>Its own.</summary>
    Own = 0,

    /// <summary>The vehicle's main colour, in a team match the side's.</summary>
    Body = 1,

    /// <summary>The vehicle's second colour.</summary>
    Accent = 2,

    /// <summary>The side's colour, without sides the vehicle's main colour.</summary>
    Team = 3,

    /// <summary>Its own, laid in tiles with seams; on houses, windows.</summary>
    Tiles = 8,

    /// <summary>Its own, and it sways in the wind.</summary>
    Swaying = 9,
}
