/*
 * Blends the inverse kinematics of a pilot's hands and head. SetIkWeights, called by animator
 * states or other code, only sets new goals on three delayers; OnUpdate moves these on and hands
 * their current values to the jobs that OnStart has added to the animator. The targets are
 * separate transforms: those of the hands can be hung on the vehicle, and that of the head is
 * moved by PilotLookAtController.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>The way in which a head looks, in its own space.</summary>
public enum Axis
{
    Forward = 0,
    Back = 1,
    Up = 2,
    Down = 3,
    Left = 4,
    Right = 5,
}

/// <summary>Keeps a pilot's hands where they belong and the eyes on what is there. It stands beside the animator, whose states say how much.</summary>
public sealed class PilotIKController : Behaviour
{
    private const float BlendTime = 1;

    public Transform? rightHand;

    public Transform? rightHandIkTarget;

    public Transform? leftHand;

    public Transform? leftHandIkTarget;

    public Transform? head;

    public Transform? headIkTarget;

    /// <summary>The least and the most that the head turns, in degrees.</summary>
    public Vector2 angleRange = new(-60, 60);

    public Axis axis;

    private readonly FloatDelayer rightHandWeightDelayer = new(1, 1, BlendTime);
    private readonly FloatDelayer leftHandWeightDelayer = new(1, 1, BlendTime);
    private readonly FloatDelayer headWeightDelayer = new(1, 1, BlendTime);
    private TwoBoneIKJob? rightHandJob;
    private TwoBoneIKJob? leftHandJob;
    private LookAtJob? headJob;
    /// <summary>
    /// Kept so that OnDisable unsubscribes from the very objects that OnEnable subscribed to.
    /// </summary>
    private SetIkWeights[] states = [];

    /// <summary>For the right hand, the left hand and the head, after they have been set.</summary>
    public event Action<float, float, float>? OnSetIkWeights;

    /// <summary>
    /// The weight aimed at, not the one reached so far. PilotLookAtController compares it with its
    /// own wish, and would otherwise ask again all through a blend.
    /// </summary>
    public float LookAtWeight => headWeightDelayer.Target;

    public Transform? LookAtIkTarget => headIkTarget;

    public Transform? HeadTransform => head;

    /// <summary>From now on the hands go with these parts of the vehicle.</summary>
    public void AttachHandsToVehicleIkTargets(Transform? vehicleRightHandIkTarget, Transform? vehicleLeftHandIkTarget)
    {
        Attach(rightHandIkTarget, vehicleRightHandIkTarget);
        Attach(leftHandIkTarget, vehicleLeftHandIkTarget);

        static void Attach(Transform? hand, Transform? grip)
        {
            // Without a grip the target stays under its present parent.
            if (grip is not null)
            {
                hand?.SetParent(grip);
            }
        }
    }

    public void SetIkWeights(float right, float left, float look)
    {
        SetLeftHandIkWeight(left);
        SetRightHandIkWeight(right);
        SetLookAtIkWeight(look);
        // Raised last, so that a listener can replace a weight just set, as
        // PilotCollectableIKController does to free a hand. Raised earlier, that change would be
        // overwritten.
        OnSetIkWeights?.Invoke(right, left, look);
    }

    public void SetRightHandIkWeight(float weight) => rightHandWeightDelayer.SetTarget(weight);

    public void SetLeftHandIkWeight(float weight) => leftHandWeightDelayer.SetTarget(weight);

    public void SetLookAtIkWeight(float weight) => headWeightDelayer.SetTarget(weight);

    /// <summary>All animators are awake by now, also those that came first.</summary>
    protected override void OnEnable()
    {
        // Without an animator the list is empty, and weights come only from direct calls.
        states = [.. Get<Animator>()?.GetStateBehaviours<SetIkWeights>() ?? []];
        foreach (var state in states)
        {
            state.OnSetIkWeights += SetIkWeights;
        }
    }

    protected override void OnDisable()
    {
        foreach (var state in states)
        {
            state.OnSetIkWeights -= SetIkWeights;
        }
    }

    protected override void OnStart()
    {
        if (Get<Animator>() is { } animator)
        {
            leftHandJob = AddHand(animator, leftHand, leftHandIkTarget);
            rightHandJob = AddHand(animator, rightHand, rightHandIkTarget);
            if (head is not null && headIkTarget is not null)
            {
                // Axis and angles are read once, here; later changes don't reach the job. It
                // clamps the angle between gaze and target, so with the default range a target 90
                // degrees off turns the head by 60.
                headJob = new LookAtJob(head, headIkTarget, Direction(axis), angleRange.X, angleRange.Y);
                animator.AddJob(headJob, head);
            }
        }
    }

    protected override void OnUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        // Update stands first in the condition, here and for the hands, so that a blend goes on
        // even where there is no job to receive it.
        if (headWeightDelayer.Update(deltaTime) && headJob is not null)
        {
            headJob.Weight = headWeightDelayer.Current;
        }

        if (rightHandWeightDelayer.Update(deltaTime) && rightHandJob is not null)
        {
            rightHandJob.Weight = rightHandWeightDelayer.Current;
        }

        if (leftHandWeightDelayer.Update(deltaTime) && leftHandJob is not null)
        {
            leftHandJob.Weight = leftHandWeightDelayer.Current;
        }
    }

    /// <summary>What hangs on the vehicle would outlive its pilot.</summary>
    protected override void OnDestroy()
    {
        // AttachHandsToVehicleIkTargets may have moved these out of the pilot's own hierarchy, so
        // they have to be destroyed by hand.
        rightHandIkTarget?.Owner.Destroy();
        leftHandIkTarget?.Owner.Destroy();
    }

    private static TwoBoneIKJob? AddHand(Animator animator, Transform? hand, Transform? target)
    {
        // The arm is found upwards from the hand: its parent is taken as the forearm, and the next
        // parent as the upper arm. An extra joint in between would make the job bend the wrong
        // ones. If a link or the target is missing, there is no job and the hand just follows the
        // animation.
        if (target is null || hand?.Parent is not { } forearm || forearm.Parent is not { } upperArm)
        {
            return null;
        }

        var job = new TwoBoneIKJob(upperArm, forearm, hand, target);
        animator.AddJob(job, upperArm, forearm, hand);
        return job;
    }

    /// <summary>
    /// Forward, like any value outside the enum, gives positive Z.
    /// </summary>
    private static Vector3 Direction(Axis axis) => axis switch
    {
        Axis.Back => -Vector3.UnitZ,
        Axis.Up => Vector3.UnitY,
        Axis.Down => -Vector3.UnitY,
        Axis.Left => -Vector3.UnitX,
        Axis.Right => Vector3.UnitX,
        _ => Vector3.UnitZ,
    };
}
