using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>
/// Finds where two convex shapes are nearest to each other, radii left out. It looks at the differences of their corners: the
/// shapes are as far apart as the hull of these is from the origin, and a simplex of up to four of them closes in on it.
/// </summary>
internal static class ClosestPoints
{
    private const int MaxRounds = 32;

    /// <summary>The height of a simplex, beside its width, below which it counts as flat.</summary>
    private const float Flat = 1e-4f;

    /// <param name="a">One shape.</param>
    /// <param name="way">How far to move a before.</param>
    /// <param name="b">The other shape.</param>
    /// <param name="onA">The point of a, moved along.</param>
    /// <param name="onB">The point of b.</param>
    /// <param name="distance">Between the two.</param>
    /// <returns>False when the shapes overlap.</returns>
    [SkipLocalsInit]
    internal static bool Find(PlacedShape a, Vector3 way, PlacedShape b, out Vector3 onA, out Vector3 onB, out float distance)
    {
        (onA, onB, distance) = (default, default, 0);
        Span<Difference> simplex = stackalloc Difference[4];
        var count = 0;
        var nearest = a.Center + way - b.Center;
        var squared = float.MaxValue;
        if (nearest.LengthSquared() < 1e-12f)
        {
            nearest = Vector3.UnitY;
        }

        for (var round = 0; round < MaxRounds; round++)
        {
            var cornerA = a.Corner(a.Farthest(-nearest)) + way;
            var cornerB = b.Corner(b.Farthest(nearest));
            var next = new Difference { Value = cornerA - cornerB, OnA = cornerA, OnB = cornerB, Weight = 1 };
            if (count > 0 && (squared - Vector3.Dot(nearest, next.Value) <= 1e-6f * squared || Contains(simplex[..count], next.Value)))
            {
                break;
            }

            simplex[count++] = next;
            if (!Reduce(simplex, ref count))
            {
                return false;
            }

            nearest = Sum(simplex[..count]);
            var before = squared;
            squared = nearest.LengthSquared();
            if (squared < 1e-12f)
            {
                return false;
            }

            if (squared >= before)
            {
                break;
            }
        }

        for (var index = 0; index < count; index++)
        {
            onA += simplex[index].OnA * simplex[index].Weight;
            onB += simplex[index].OnB * simplex[index].Weight;
        }

        distance = (onA - onB).Length();
        return true;
    }

    private static bool Contains(ReadOnlySpan<Difference> simplex, Vector3 value)
    {
        foreach (ref readonly var difference in simplex)
        {
            if (difference.Value == value)
            {
                return true;
            }
        }

        return false;
    }

    private static Vector3 Sum(ReadOnlySpan<Difference> simplex)
    {
        var sum = simplex[0].Value * simplex[0].Weight;
        for (var index = 1; index < simplex.Length; index++)
        {
            sum += simplex[index].Value * simplex[index].Weight;
        }

        return sum;
    }

    /// <summary>Keeps the part of the simplex that is nearest to the origin, with weights. False when the origin lies inside.</summary>
    private static bool Reduce(Span<Difference> simplex, ref int count)
    {
        switch (count)
        {
            case 1:
                simplex[0].Weight = 1;
                return true;
            case 2:
                ReduceLine(simplex, ref count);
                return true;
            case 3:
                ReduceTriangle(simplex, ref count);
                return true;
            default:
                return ReduceTetrahedron(simplex, ref count);
        }
    }

    private static void ReduceLine(Span<Difference> line, ref int count)
    {
        var direction = line[1].Value - line[0].Value;
        var squared = direction.LengthSquared();
        var place = -Vector3.Dot(line[0].Value, direction);
        if (place <= 0 || squared < 1e-20f)
        {
            KeepPoint(line, 0, ref count);
        }
        else if (place >= squared)
        {
            KeepPoint(line, 1, ref count);
        }
        else
        {
            KeepLine(line, 0, 1, place / squared, ref count);
        }
    }

    /// <summary>Asks in turn whether the origin lies before a corner, beside an edge, or above the face.</summary>
    private static void ReduceTriangle(Span<Difference> triangle, ref int count)
    {
        var (a, b, c) = (triangle[0].Value, triangle[1].Value, triangle[2].Value);
        var (ab, ac) = (b - a, c - a);
        var (abFromA, acFromA) = (-Vector3.Dot(ab, a), -Vector3.Dot(ac, a));
        if (abFromA <= 0 && acFromA <= 0)
        {
            KeepPoint(triangle, 0, ref count);
            return;
        }

        var (abFromB, acFromB) = (-Vector3.Dot(ab, b), -Vector3.Dot(ac, b));
        if (abFromB >= 0 && acFromB <= abFromB)
        {
            KeepPoint(triangle, 1, ref count);
            return;
        }

        var areaC = (abFromA * acFromB) - (abFromB * acFromA);
        if (areaC <= 0 && abFromA >= 0 && abFromB <= 0)
        {
            KeepLine(triangle, 0, 1, abFromA / (abFromA - abFromB), ref count);
            return;
        }

        var (abFromC, acFromC) = (-Vector3.Dot(ab, c), -Vector3.Dot(ac, c));
        if (acFromC >= 0 && abFromC <= acFromC)
        {
            KeepPoint(triangle, 2, ref count);
            return;
        }

        var areaB = (abFromC * acFromA) - (abFromA * acFromC);
        if (areaB <= 0 && acFromA >= 0 && acFromC <= 0)
        {
            KeepLine(triangle, 0, 2, acFromA / (acFromA - acFromC), ref count);
            return;
        }

        var areaA = (abFromB * acFromC) - (abFromC * acFromB);
        var (towardsC, towardsB) = (acFromB - abFromB, abFromC - acFromC);
        if (areaA <= 0 && towardsC >= 0 && towardsB >= 0)
        {
            KeepLine(triangle, 1, 2, towardsC / (towardsC + towardsB), ref count);
            return;
        }

        var scale = 1 / (areaA + areaB + areaC);
        if (!float.IsFinite(scale))
        {
            // The three lie on one line.
            ReduceLine(triangle, ref count);
            return;
        }

        triangle[1].Weight = areaB * scale;
        triangle[2].Weight = areaC * scale;
        triangle[0].Weight = 1 - triangle[1].Weight - triangle[2].Weight;
        count = 3;
    }

    /// <summary>The nearest of those faces that have the origin in front of them; with none the origin lies inside.</summary>
    [SkipLocalsInit]
    private static bool ReduceTetrahedron(Span<Difference> simplex, ref int count)
    {
        ReadOnlySpan<byte> faces = [0, 1, 2, 3, 0, 1, 3, 2, 0, 2, 3, 1, 1, 2, 3, 0];
        Span<Difference> best = stackalloc Difference[3];
        Span<Difference> face = stackalloc Difference[3];
        var bestCount = 0;
        var bestSquared = float.MaxValue;
        for (var index = 0; index < faces.Length; index += 4)
        {
            face[0] = simplex[faces[index]];
            face[1] = simplex[faces[index + 1]];
            face[2] = simplex[faces[index + 2]];
            var origin = face[0].Value;
            var normal = Vector3.Cross(face[1].Value - origin, face[2].Value - origin);
            var toInside = simplex[faces[index + 3]].Value - origin;
            var inside = Vector3.Dot(normal, toInside);

            // Four corners in one plane have no inside, and rounding must not give them one.
            if (inside * Vector3.Dot(normal, -origin) > 0
                && inside * inside > Flat * Flat * normal.LengthSquared() * toInside.LengthSquared())
            {
                continue;
            }

            var faceCount = 3;
            ReduceTriangle(face, ref faceCount);
            var squared = Sum(face[..faceCount]).LengthSquared();
            if (squared < bestSquared)
            {
                bestSquared = squared;
                bestCount = faceCount;
                face[..faceCount].CopyTo(best);
            }
        }

        best[..bestCount].CopyTo(simplex);
        count = bestCount;
        return bestCount > 0;
    }

    private static void KeepPoint(Span<Difference> simplex, int index, ref int count)
    {
        simplex[0] = simplex[index];
        simplex[0].Weight = 1;
        count = 1;
    }

    private static void KeepLine(Span<Difference> simplex, int start, int end, float place, ref int count)
    {
        simplex[0] = simplex[start];
        simplex[1] = simplex[end];
        simplex[0].Weight = 1 - place;
        simplex[1].Weight = place;
        count = 2;
    }

    /// <summary>A corner of a less a corner of b, and how much it counts for the nearest point.</summary>
    private struct Difference
    {
        internal Vector3 Value;
        internal Vector3 OnA;
        internal Vector3 OnB;
        internal float Weight;
    }
}
