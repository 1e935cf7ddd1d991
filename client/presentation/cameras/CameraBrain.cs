using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Puts the camera of its scene object where the live virtual camera wants it, after everything else has moved. When another one
/// becomes live, what the two differ by fades away, so that the picture never jumps while both may move on.
/// </summary>
[UpdateOrder(-100)]
public sealed class CameraBrain : Behaviour
{
    /// <summary>Nobody wants to fly that far: the picture is cut.</summary>
    private const float LongestFlight = 40;

    /// <summary>What a player sees at least from left to right, in degrees.</summary>
    private const float LeastWidth = 50;

    private Vector3 positionOffset;
    private Quaternion rotationOffset = Quaternion.Identity;
    private float fieldOfViewOffset;
    private float blendTime;
    private float timeSinceChange;
    private VirtualCamera? live;

    /// <summary>Without any, each change takes half a second.</summary>
    public CameraBlends CustomBlends { get; set; } = new();

    /// <summary>What the picture must not pass; may be nothing.</summary>
    public CameraWalls? Walls { get; internal set; }

    /// <summary>The camera that takes the picture.</summary>
    public Camera? OutputCamera => Get<Camera>();

    /// <summary>What the picture of this frame is taken from.</summary>
    public CameraState State { get; private set; } = CameraState.Default;

    protected override void OnLateUpdate()
    {
        if (CameraStage.Current.FindHighest() is not { } highest)
        {
            return;
        }

        var deltaTime = Runtime.Current.Time.DeltaTime;
        if (highest == live)
        {
            live.UpdateState(Vector3.UnitY, deltaTime);
        }
        else
        {
            ChangeTo(highest, deltaTime);
        }

        timeSinceChange += deltaTime;
        State = Blend(highest.State);
        var subject = highest.Follow.OrNull()?.Position;
        if (Walls is not null && subject is { } followed)
        {
            State = Walls.Keep(followed, State, deltaTime);
        }

        var (move, turn) = CameraStage.Current.Shakes.Advance(State.Position, deltaTime);
        Transform.SetPose(State.Position + move, State.Rotation * turn);
        if (OutputCamera is { } camera)
        {
            (camera.Subject, camera.Clearing) = (subject, subject is null ? 0 : Walls?.Clearing ?? 0);
            camera.FieldOfView = MathF.Max(State.FieldOfView, HeightForLeastWidth());
        }
    }

    /// <summary>In an upright window the picture must be higher, or one sees nothing beside the vehicle.</summary>
    private static float HeightForLeastWidth()
    {
        var display = Runtime.Current.Devices.Display;
        return 2 * MathF.Atan(MathF.Tan(LeastWidth / 2 * Scalar.DegreesToRadians) * display.Height / MathF.Max(1, display.Width))
            * Scalar.RadiansToDegrees;
    }

    private void ChangeTo(VirtualCamera next, float deltaTime)
    {
        var previous = live.OrNull();
        var from = State;
        if (previous is { HasTarget: true })
        {
            // Where the picture would have gone on to in this frame.
            previous.UpdateState(Vector3.UnitY, deltaTime);
            from = Blend(previous.State);
        }

        CameraStage.Current.Live = live = next;
        next.OnTransitionFrom(previous, Vector3.UnitY, deltaTime);
        var isCut = previous is null || Vector3.Distance(from.Position, next.State.Position) > LongestFlight;
        blendTime = isCut ? 0 : next.BlendIn ?? previous!.BlendOut ?? CustomBlends.TimeFrom(previous!, next);
        if (blendTime == 0)
        {
            OutputCamera?.ResetHistory();
        }

        timeSinceChange = 0;
        positionOffset = from.Position - next.State.Position;
        rotationOffset = from.Rotation * Quaternion.Conjugate(next.State.Rotation);
        fieldOfViewOffset = from.FieldOfView - next.State.FieldOfView;
    }

    private CameraState Blend(in CameraState goal)
    {
        if (timeSinceChange >= blendTime)
        {
            return goal;
        }

        var way = timeSinceChange / blendTime;
        var rest = 1 - (way * way * (3 - (2 * way)));
        return new CameraState(
            goal.Position + (positionOffset * rest),
            Quaternion.Between(Quaternion.Identity, rotationOffset, rest) * goal.Rotation,
            goal.FieldOfView + (fieldOfViewOffset * rest));
    }
}
