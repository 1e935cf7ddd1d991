using System.Numerics;
using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Something that pilots like to look at.</summary>
public sealed class PilotPointOfInterest : Behaviour
{
    private static readonly ConditionalWeakTable<Runtime, List<PilotPointOfInterest>> Known = [];

    /// <summary>All that are there, in the order in which they were switched on.</summary>
    private static List<PilotPointOfInterest> All => Known.GetValue(Runtime.Current, _ => []);

    /// <summary>The nearest that can be seen from a place, looking along its forward axis.</summary>
    /// <param name="origin">Who looks.</param>
    /// <param name="maxDistance">In metres.</param>
    /// <param name="maxAngle">How wide the view is, in degrees from one side to the other.</param>
    /// <param name="exceptions">What doesn't count.</param>
    /// <param name="closest">The one that was found.</param>
    public static bool FindClosestPointOfInterest(
        Transform origin, float maxDistance, float maxAngle, List<PilotPointOfInterest> exceptions, out PilotPointOfInterest? closest)
    {
        closest = null;
        var (from, forward) = (origin.Position, origin.Forward);
        var leastCosine = MathF.Cos(maxAngle / 2 * Scalar.DegreesToRadians);
        var best = maxDistance * maxDistance;
        foreach (var point in All)
        {
            var way = point.Transform.Position - from;
            var distance = way.LengthSquared();

            // Straight to the side is still in view at half a circle, whatever a cosine's last digit says.
            if (distance < best && Vector3.Dot(forward, Vectors.Normalize(way)) >= leastCosine - 1e-6f && !exceptions.Contains(point))
            {
                (closest, best) = (point, distance);
            }
        }

        return closest is not null;
    }

    protected override void OnEnable() => All.Add(this);

    protected override void OnDisable() => All.Remove(this);
}
