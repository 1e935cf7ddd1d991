using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A profile turned around the y axis.</summary>
internal static class LatheShape
{
    /// <param name="profile">Radius and height, from below to above.</param>
    public static Surface Build(IReadOnlyList<Vector2> profile, float round, int around, float cell)
    {
        var surface = new Surface();
        var line = Profile.Round(profile, closed: false, round, cell);
        foreach (var (at, normal) in line)
        {
            for (var i = 0; i <= around; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / around);
                surface.Add(new Vector3(at.X * cos, at.Y, at.X * sin), new Vector3(normal.X * cos, normal.Y, normal.X * sin));
            }
        }

        surface.JoinRows(0, line.Count, around + 1);
        return surface.Finish();
    }
}
