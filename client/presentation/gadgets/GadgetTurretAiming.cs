using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Turns a part of a gadget to its target as well as it can, and lets it kick back at a shot. Angles are in degrees.</summary>
[Authored]
public sealed class GadgetTurretAiming
{
    public Transform? yawRotator;

    public float yawRotatorMaxAngle = 90;

    /// <summary>A second.</summary>
    public float yawRotatorSpeed = 180;

    public Transform? pitchRotator;

    public float pitchRotatorMaxAngle = 90;

    /// <summary>A second.</summary>
    public float pitchRotatorSpeed = 180;

    /// <summary>So many seconds after a shot it still looks to where its target was.</summary>
    public float delayOnDisable;

    public RecoilAnimationControl[] recoilAnimations = [];

    private float initialYaw;
    private float initialPitch;
    private float disableDelay;
    private Vector3 targetPosition;

    /// <summary>Whether there is something to aim at.</summary>
    public bool Enabled { get; set; }

    public void Init()
    {
        initialYaw = yawRotator is null ? 0 : Quaternion.ToEuler(yawRotator.LocalRotation).Y;
        initialPitch = pitchRotator is null ? 0 : Quaternion.ToEuler(pitchRotator.LocalRotation).X;
        Enabled = true;
        foreach (var recoil in recoilAnimations)
        {
            recoil.Init();
        }
    }

    public void SetTargetPosition(Vector3 position) => targetPosition = position;

    public void StartRecoilAnimation()
    {
        disableDelay = Enabled ? delayOnDisable : disableDelay;
        foreach (var recoil in recoilAnimations)
        {
            recoil.Start();
        }
    }

    public void Update(float deltaTime)
    {
        UpdateAiming(deltaTime);
        foreach (var recoil in recoilAnimations)
        {
            recoil.Update(deltaTime);
        }
    }

    private void UpdateAiming(float deltaTime)
    {
        if (!Enabled && disableDelay > 0)
        {
            disableDelay -= deltaTime;
            return;
        }

        if (yawRotator is not null)
        {
            Turn(yawRotator, Vector3.UnitY, initialYaw, yawRotatorMaxAngle, yawRotatorSpeed * deltaTime);
        }

        if (pitchRotator is not null)
        {
            Turn(pitchRotator, Vector3.UnitX, initialPitch, pitchRotatorMaxAngle, pitchRotatorSpeed * deltaTime);
        }
    }

    private void Turn(Transform rotator, Vector3 axis, float initial, float maxAngle, float maxStep)
    {
        var angle = Enabled ? Scalar.Clamp(AngleTo(rotator, axis), -maxAngle, maxAngle) : 0;
        var others = Quaternion.ToEuler(rotator.LocalRotation) * (Vector3.One - axis);
        var goal = Quaternion.FromEuler(others + (axis * (angle + initial)));
        rotator.LocalRotation = Quaternion.RotateTowards(rotator.LocalRotation, goal, maxStep);
    }

    /// <summary>How far the target is from straight ahead, as the vehicle sees it.</summary>
    private float AngleTo(Transform rotator, Vector3 axis)
    {
        var toTarget = targetPosition - rotator.Position;
        var seen = rotator.Parent is { } parent ? Vector3.Transform(toTarget, Quaternion.Conjugate(parent.Rotation)) : toTarget;
        var angle = Vector3.Dot(Quaternion.ToEuler(Quaternion.LookRotation(seen)), axis);
        return angle > 180 ? angle - 360 : angle;
    }
}

/// <summary>Moves a part of a gadget when it fires, and back.</summary>
[Authored]
public sealed class RecoilAnimationControl
{
    public Transform recoilAnimationTarget = null!;

    /// <summary>In seconds.</summary>
    public float recoilAnimationDuration = 1;

    /// <summary>How far the part moves, in its own space.</summary>
    public Vector3 recoilAnimationMovement;

    /// <summary>The share of the movement over the share of the time.</summary>
    public Curve recoilAnimation = new(new Keyframe(0, 1), new Keyframe(1, 0));

    private Vector3 recoilAnimationInitialLocalPosition;
    private float recoilAnimationTime;

    internal void Init() => recoilAnimationInitialLocalPosition = recoilAnimationTarget.LocalPosition;

    internal void Start() => recoilAnimationTime = recoilAnimationDuration;

    internal void Update(float deltaTime)
    {
        if (recoilAnimationTime <= 0)
        {
            return;
        }

        recoilAnimationTime -= deltaTime;
        var left = Scalar.Saturate(recoilAnimationTime / recoilAnimationDuration);
        var moved = left > 0 ? recoilAnimation.Evaluate(1 - left) : 0;
        var movement = Vector3.Transform(recoilAnimationMovement, recoilAnimationTarget.LocalRotation);
        recoilAnimationTarget.LocalPosition = recoilAnimationInitialLocalPosition + (movement * moved);
    }
}
