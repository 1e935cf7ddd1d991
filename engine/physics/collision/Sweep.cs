using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Physics;

/// <summary>Moves a shape along a straight way, without turning it, until it is near another.</summary>
internal static class Sweep
{
    private const int MaxRounds = 32;

    /// <summary>Goes forward by the distance that is surely free, again and again.</summary>
    /// <param name="a">The shape that moves.</param>
    /// <param name="way">Where to.</param>
    /// <param name="b">The shape that stands.</param>
    /// <param name="near">The gap that counts as touching.</param>
    /// <param name="length">The share of the way that matters.</param>
    /// <param name="touch">Where they meet; at a share of 0 they do so from the start.</param>
    internal static bool Find(PlacedShape a, Vector3 way, PlacedShape b, float near, float length, out Touch touch)
    {
        touch = default;
        for (var round = 0; round < MaxRounds; round++)
        {
            if (!ClosestPoints.Find(a, way * touch.Share, b, out var onA, out var onB, out var distance))
            {
                touch.Normal = Vectors.Normalize(-way, Vector3.UnitY);
                touch.Position = a.Center + (way * touch.Share);
                return true;
            }

            touch.Normal = (onA - onB) / distance;
            touch.Position = onB + (touch.Normal * b.Radius);
            var gap = distance - a.Radius - b.Radius;
            if (gap < near)
            {
                return true;
            }

            var approach = -Vector3.Dot(touch.Normal, way);
            touch.Share += (gap - (near * 0.75f)) / approach;
            if (approach <= 0 || touch.Share >= length)
            {
                return false;
            }
        }

        return true;
    }

    internal struct Touch
    {
        internal float Share;

        /// <summary>Points from the standing shape to the moved one.</summary>
        internal Vector3 Normal;

        /// <summary>On the standing shape.</summary>
        internal Vector3 Position;
    }
}
