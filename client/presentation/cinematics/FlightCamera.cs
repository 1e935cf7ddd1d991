using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A place on a flight, and what one looks at there, both seen from the camera's object.</summary>
[Authored]
public sealed class FlightPoint
{
    public Vector3 At { get; set; }

    public Vector3 Look { get; set; }
}

/// <summary>
/// Flies through places and arrives where another camera is, which may move meanwhile. Places are written for somebody who starts at
/// negative x; who starts on the other side sees it all turned by half a circle.
/// </summary>
public sealed class FlightCamera : VirtualCamera
{
    private const float Ahead = 12;

    private float time;
    private bool isTurned;

    public FlightPoint[] Points { get; set; } = [];

    /// <summary>In seconds.</summary>
    public float Duration { get; set; } = 4;

    /// <summary>Stands for the camera at the end of the flight; without one it ends at the last place.</summary>
    public VirtualCameraProxy? Goal { get; set; }

    /// <summary>Without places it begins there, seen from the goal.</summary>
    public Vector3 StartOffset { get; set; }

    /// <summary>It ends there, seen from the goal.</summary>
    public Vector3 EndOffset { get; set; }

    public override bool HasTarget => Points.Length > 1 || Goal is { HasTarget: true };

    private int Last => Points.Length - (Goal is { HasTarget: true } ? 0 : 1);

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        time += deltaTime;
        var goal = Goal?.ProxyCamera;
        goal?.UpdateState(worldUp, deltaTime);
        var way = Scalar.Saturate(time / Duration);
        way = way * way * (3 - (2 * way));
        if (Points.Length == 0)
        {
            State = Approach(goal!.State, Vector3.Lerp(StartOffset, EndOffset, way));
            return;
        }

        var at = way * Last;
        var leg = Math.Min((int)at, Math.Max(0, Last - 1));
        var (eye, look) = (Between(leg, at - leg, goal, isLook: false), Between(leg, at - leg, goal, isLook: true));
        var opening = goal is null ? FieldOfView : Scalar.Lerp(FieldOfView, goal.State.FieldOfView, way);
        State = new CameraState(eye, Quaternion.LookRotation(look - eye, worldUp), opening);
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime)
    {
        time = 0;
        var goal = Goal?.ProxyCamera;
        goal?.OnTransitionFrom(other, worldUp, deltaTime);
        isTurned = goal?.Follow.OrNull() is { } vehicle && Vector3.Transform(vehicle.Position, Transform.WorldToLocal).X > 0;
        UpdateState(worldUp, deltaTime: 0);
    }

    /// <summary>The camera moved aside; it goes on looking at the same spot.</summary>
    private static CameraState Approach(in CameraState goal, Vector3 offset)
    {
        var look = goal.Position + Vector3.Transform(new Vector3(0, 0, Ahead), goal.Rotation);
        var eye = goal.Position + Vector3.Transform(offset, goal.Rotation);
        return goal with { Position = eye, Rotation = Quaternion.LookRotation(look - eye) };
    }

    /// <summary>A smooth line through all places, also those before and behind.</summary>
    private Vector3 Between(int leg, float part, VirtualCamera? goal, bool isLook)
    {
        var (a, b, c, d) = (Place(leg - 1), Place(leg), Place(leg + 1), Place(leg + 2));
        var square = part * part;
        return b + (0.5f * (((c - a) * part) + (((2 * a) - (5 * b) + (4 * c) - d) * square) + (((3 * b) - a - (3 * c) + d) * square * part)));

        Vector3 Place(int index)
        {
            index = Math.Clamp(index, 0, Last);
            if (index == Points.Length)
            {
                var end = Approach(goal!.State, EndOffset);
                return end.Position + (isLook ? Vector3.Transform(new Vector3(0, 0, Ahead), end.Rotation) : Vector3.Zero);
            }

            var point = isLook ? Points[index].Look : Points[index].At;
            return Vector3.Transform(isTurned ? point * new Vector3(-1, 1, -1) : point, Transform.LocalToWorld);
        }
    }
}
