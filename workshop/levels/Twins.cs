using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>One of the things of a level, at the place that its twin turn gives it.</summary>
/// <param name="Turn">Nothing, or half a circle around the middle.</param>
internal readonly record struct Twin<T>(T Thing, Matrix4x4 Turn)
{
    public bool IsSecond => !Turn.IsIdentity;
}

internal static class Twins
{
    private static readonly Matrix4x4 HalfCircle = new(-1, 0, 0, 0, 0, 1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1);

    /// <summary>Each thing and, in a level with twins, its second one behind it.</summary>
    public static IEnumerable<Twin<T>> Of<T>(IEnumerable<T> things, bool hasTwins, Func<T, bool> isSingle)
    {
        foreach (var thing in things)
        {
            yield return new Twin<T>(thing, Matrix4x4.Identity);
            if (hasTwins && !isSingle(thing))
            {
                yield return new Twin<T>(thing, HalfCircle);
            }
        }
    }
}
