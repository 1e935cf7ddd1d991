using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Diagnostics;

/// <summary>
/// Simple shapes in the world for whoever writes a rule: one call, and it is on the screen. They stay for their duration in seconds,
/// 0 being this frame. Without a colour they are white; without a depth test they show through walls.
/// </summary>
public static class DebugShapes
{
    private const int CircleStep = 4;
    private const float ArrowHeadShare = 0.333f;
    private const float ArrowHeadAngle = 15;

    private static DebugLines Lines => Runtime.Current.DebugLines;

    /// <summary>A cross along the axes of the world.</summary>
    public static void DebugPoint(Vector3 position, Color color = default, float scale = 1, float duration = 0, bool depthTest = true)
    {
        foreach (var axis in (ReadOnlySpan<Vector3>)[Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ])
        {
            Ray(position + (axis * scale / 2), -axis * scale, color, duration, depthTest);
        }
    }

    public static void DebugCircle(
        Vector3 position, Vector3 up, Color color = default, float radius = 1, float duration = 0, bool depthTest = true)
    {
        if (!Lines.IsDrawn)
        {
            return;
        }

        var forward = Across(up) * radius;
        var right = WithLength(Vector3.Cross(up, forward), radius);
        var last = position + right;
        for (var angle = CircleStep; angle <= 360; angle += CircleStep)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            var next = position + (right * cos) + (forward * sin);
            Ray(last, next - last, color, duration, depthTest);
            last = next;
        }
    }

    /// <summary>A cone that opens along a direction, as long as that; the angle is between its axis and its edge.</summary>
    public static void DebugCone(
        Vector3 position, Vector3 direction, Color color = default, float angle = 45, float duration = 0, bool depthTest = true)
    {
        if (!Lines.IsDrawn)
        {
            return;
        }

        var forward = Across(direction);
        var right = WithLength(Vector3.Cross(direction, forward), 1);
        var radius = direction.Length() * MathF.Tan(float.DegreesToRadians(angle));
        foreach (var side in (ReadOnlySpan<Vector3>)[forward, -forward, right, -right])
        {
            Ray(position, direction + (side * radius), color, duration, depthTest);
        }

        DebugCircle(position + direction, direction, color, radius, duration, depthTest);
        DebugCircle(position + (direction / 2), direction, color, radius / 2, duration, depthTest);
    }

    public static void DebugArrow(Vector3 position, Vector3 direction, Color color = default, float duration = 0, bool depthTest = true)
    {
        Ray(position, direction, color, duration, depthTest);
        DebugCone(position + direction, -direction * ArrowHeadShare, color, ArrowHeadAngle, duration, depthTest);
    }

    private static void Ray(Vector3 start, Vector3 along, Color color, float duration, bool depthTest) =>
        Lines.Add(start, start + along, color == default ? Color.White : color, duration, depthTest);

    /// <summary>Some direction at a right angle to another, one long.</summary>
    private static Vector3 Across(Vector3 direction)
    {
        var other = MathF.Abs(direction.Y) > 0.9f * direction.Length() ? Vector3.UnitX : Vector3.UnitY;
        return WithLength(Vector3.Cross(direction, other), 1);
    }

    /// <summary>Nothing stays nothing.</summary>
    private static Vector3 WithLength(Vector3 vector, float length) =>
        vector == Vector3.Zero ? vector : Vector3.Normalize(vector) * length;
}
