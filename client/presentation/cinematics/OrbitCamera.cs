using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Goes slowly round what it follows, or round the place where its object stands.</summary>
public sealed class OrbitCamera : VirtualCamera
{
    private float angle;
    private Vector3 centre;

    /// <summary>Goes round its own place; else there is nothing to be seen without somebody to follow.</summary>
    public bool Stays { get; set; }

    public float Radius { get; set; } = 8;

    /// <summary>Over the centre, in metres as all lengths here.</summary>
    public float Height { get; set; } = 3;

    public float LookHeight { get; set; } = 0.8f;

    /// <summary>Degrees a second.</summary>
    public float Speed { get; set; } = 10;

    /// <summary>Where it begins, in degrees to the right of what it follows; 0 is in front of it.</summary>
    public float StartAngle { get; set; }

    /// <summary>The degrees by which it looks past the centre, which leaves room for something else.</summary>
    public float Aside { get; set; }

    /// <summary>Turns by the player's mouse or finger instead of by itself.</summary>
    public bool TurnsByHand { get; set; }

    public override bool HasTarget => Stays || Follow.OrNull() is not null;

    public override void UpdateState(Vector3 worldUp, float deltaTime)
    {
        angle += TurnsByHand ? CameraStage.Current.GetInputAxis("Mouse X") * 20 : Speed * deltaTime;
        var goal = Follow.OrNull()?.Position ?? (Stays ? Transform.Position : centre);
        centre = deltaTime > 0 && Vector3.Distance(goal, centre) < 8 ? Vector3.Lerp(centre, goal, 1 - MathF.Exp(-9 * deltaTime)) : goal;
        var eye = centre + Vector3.Transform(new Vector3(0, Height, Radius), Quaternion.AboutAxis(worldUp, angle));
        var looks = Quaternion.LookRotation(centre + (worldUp * LookHeight) - eye, worldUp);
        State = new CameraState(eye, Quaternion.AboutAxis(worldUp, Aside) * looks, FieldOfView);
    }

    public override void OnTransitionFrom(VirtualCamera? other, Vector3 worldUp, float deltaTime)
    {
        var forward = Follow.OrNull()?.Forward ?? Vector3.UnitZ;
        angle = StartAngle + (MathF.Atan2(forward.X, forward.Z) * Scalar.RadiansToDegrees);
        UpdateState(worldUp, deltaTime: 0);
    }
}
