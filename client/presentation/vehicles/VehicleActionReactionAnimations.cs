/*
 * Plays short wobbles on parts of a vehicle when its action state changes. A new state is offered
 * to all entries, and those linked to it start an animation. The update then advances the running
 * ones, blends them into a single offset and lays that over the rest pose. That pose is read once
 * at the start, so Init has to come before the first play.
 */
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets parts of a vehicle wobble when it jumps, spins or drifts.</summary>
public sealed class VehicleActionReactionAnimations : VehicleActionsReceiver
{
    /// <summary>
    /// An entry sets its target's whole local position and rotation, so if two entries move the
    /// same target at once, the later one in the array wins.
    /// </summary>
    public ActionReactionAnimation[] actionAnimations = [];

    public override void ReceiveNewActionState(VehicleMechanicsActionStates actionState)
    {
        foreach (var animation in actionAnimations)
        {
            animation.Play(actionState);
        }
    }

    protected override void OnStart()
    {
        foreach (var animation in actionAnimations)
        {
            animation.Init();
        }
    }

    protected override void OnUpdate()
    {
        foreach (var animation in actionAnimations)
        {
            animation.Update(Runtime.Current.Time.DeltaTime);
        }
    }
}

/// <summary>One part and what it does at one action. A play that comes too early fades into the next.</summary>
[Authored]
public sealed class ActionReactionAnimation
{
    /// <summary>
    /// Only the room the list starts with, not a limit on how many can run.
    /// </summary>
    private const int ActiveAnimsCapacity = 3;

    public VehicleMechanicsActionStates linkedState;

    public Transform? animationTarget;

    public VehicleActionAnimationData? animationData;

    /// <summary>The share of its length in which it fades in.</summary>
    public float transitionTimePercent = 0.25f;

    private readonly List<AnimationControl> activeAnims = new(ActiveAnimsCapacity);
    private Vector3 localPosition;
    private Quaternion localRotation;

    public void Init() => (localPosition, localRotation) = animationTarget is null ? default : (animationTarget.LocalPosition, animationTarget.LocalRotation);

    public void Play(VehicleMechanicsActionStates state)
    {
        if (state != linkedState || animationTarget is null || animationData is null)
        {
            return;
        }

        if (activeAnims.Count > 0)
        {
            // The newest one now fades out, at half the rate at which it faded in.
            activeAnims[^1] = activeAnims[^1] with { WeightSpeed = -MathF.Abs(activeAnims[^1].WeightSpeed) * 0.5f };
        }

        // With nothing to blend from, it starts at full weight. For a length of 0.8 and a share of
        // 0.25 the speed is 1 / 0.2 = 5 a second, and its later fade-out runs at 2.5.
        activeAnims.Add(new AnimationControl(0, activeAnims.Count > 0 ? 0 : 1, 1 / (animationData.length * transitionTimePercent)));
    }

    public void Update(float deltaTime)
    {
        if (activeAnims.Count == 0)
        {
            return;
        }

        var (position, rotation) = (Vector3.Zero, Quaternion.Identity);
        for (var i = 0; i < activeAnims.Count; i++)
        {
            var control = activeAnims[i];
            control = control with { Time = control.Time + deltaTime, Weight = Scalar.Saturate(control.Weight + (control.WeightSpeed * deltaTime)) };
            activeAnims[i] = control;
            // Later plays lie over earlier ones: with two at weight 0.5, the older keeps a quarter
            // and the newer has half. Target and data must stay set while anything runs, as only
            // Play checks them.
            position = Vectors.Lerp(position, animationData!.SampleLocalPosition(control.Time), control.Weight);
            rotation = Quaternion.Between(rotation, animationData.SampleLocalRotation(control.Time), control.Weight);
        }

        // Backwards, so that a removal doesn't shift entries still to be checked.
        for (var i = activeAnims.Count - 1; i >= 0; i--)
        {
            if (activeAnims[i].Time >= animationData!.length)
            {
                activeAnims.RemoveAt(i);
            }
        }

        // When the last one ends, the exact rest pose is put back once. After that the early
        // return leaves the part alone.
        var isMoving = activeAnims.Count > 0;
        animationTarget!.LocalPosition = isMoving ? localPosition + position : localPosition;
        animationTarget.LocalRotation = isMoving ? localRotation * rotation : localRotation;
    }

    /// <param name="Time">In seconds since it began.</param>
    /// <param name="Weight">From 0 to 1.</param>
    /// <param name="WeightSpeed">A second; below zero while it fades out.</param>
    private readonly record struct AnimationControl(float Time, float Weight, float WeightSpeed);
}
