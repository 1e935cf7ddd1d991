/*
 * Drives a liquid shader from two things: the vehicle's motion and a queue of fill orders.
 * ReceiveMotionData stores the latest velocities, which OnUpdate turns into a wobble for each axis
 * that swings as a sine and dies away. IncreaseFillAmount and DecreaseFillAmount go through Order
 * into the queue, and OnUpdate hands the orders one after another to fillAmountControl. OnStart
 * has to find a renderer before anything reaches the shader.
 */
using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>Lets the liquid in a tank slop with the vehicle, and rise and fall when it is told to.</summary>
public sealed class WobbleLiquidVisuals : VehicleMotionReceiver
{
    private const float MinFillAmount = -0.2f;
    private const float MaxFillAmount = 0.5f;
    private const int UsualAnimations = 3;

    private static readonly int WobbleX = ShaderProperty.Of("_WobbleX");
    private static readonly int WobbleZ = ShaderProperty.Of("_WobbleZ");
    private static readonly int LiquidMask = ShaderProperty.Of("_LiquidMask");
    private static readonly int FillAmount = ShaderProperty.Of("_FillAmount");

    public float maxWobbleIncrease = 0.02f;

    public float maxWobbleClamp = 0.02f;

    /// <summary>To and fro, a second.</summary>
    public float wobbleSpeed = 1;

    public float recovery = 1;

    public float rollMultiplier = 1;

    public float pitchMultiplier = 0.2f;

    /// <summary>How full the tank is at most, from 0 to 1.</summary>
    public float maxFillAmount = 0.8f;

    /// <summary>In seconds.</summary>
    public float timeToMaxFillAmount = 1;

    /// <summary>In seconds.</summary>
    public float timeToMinFillAmount = 1;

    /// <summary>What is still to be done when something new comes takes only that share of its time.</summary>
    public float speedUpFillAmountTimeMultiplier = 0.25f;

    /// <summary>
    /// Orders that wait for the running one, oldest first, each with its target share and its
    /// seconds.
    /// </summary>
    private readonly Queue<(float FillAmount, float Time)> animationsQueue = new(UsualAnimations);
    private readonly FloatDelayer fillAmountControl = new(0, 1, 1);
    private Material? materialInstance;
    private Vector3 velocity;
    private Vector3 angularVelocity;
    private float wobbleAmountToAddX;
    private float wobbleAmountToAddZ;

    /// <summary>
    /// Turned into degrees, so a turn of 1 radian a second pushes with about 57 before the
    /// multipliers.
    /// </summary>
    public override void ReceiveMotionData(in VehicleMotionData motionData) =>
        (velocity, angularVelocity) = (motionData.LocalVelocity, motionData.AngularVelocity * Scalar.RadiansToDegrees);

    public void IncreaseFillAmount() => Order(1, timeToMaxFillAmount);

    public void DecreaseFillAmount() => Order(0, timeToMinFillAmount);

    /// <summary>
    /// Orders already queued keep the time they were given.
    /// </summary>
    public void SetIncreaseFillAmountTime(float time) => timeToMaxFillAmount = time;

    public void SetDecreaseFillAmountTime(float time) => timeToMinFillAmount = time;

    protected override void OnStart()
    {
        if (Get<MeshRenderer>() is { } renderer)
        {
            // A copy of its own, or setting the wobble and level would change every tank that
            // shares the material.
            renderer.Material = materialInstance = (renderer.Material ?? Materials.Liquid).Copy();
        }

        // The tank begins empty and fills at once, without an order.
        fillAmountControl.Reset(0, 1, timeToMaxFillAmount);
    }

    protected override void OnUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        if (!fillAmountControl.Update(deltaTime) && animationsQueue.TryDequeue(out var next))
        {
            // Starts from the present level, so that the liquid does not jump.
            fillAmountControl.Reset(fillAmountControl.Current, next.FillAmount, next.Time);
        }

        wobbleAmountToAddX = Scalar.Lerp(wobbleAmountToAddX, 0, deltaTime * recovery);
        wobbleAmountToAddZ = Scalar.Lerp(wobbleAmountToAddZ, 0, deltaTime * recovery);
        // The remainder keeps the number small enough for a float to hold fine steps of time; at a
        // whole wobbleSpeed the sine runs on smoothly over the wrap.
        var swing = MathF.Sin(wobbleSpeed * MathF.Tau * (float)(Runtime.Current.Time.Now % 3600));
        // Taken before the new push is added, so that push shows in the swing from the next frame
        // on.
        var (x, z) = (wobbleAmountToAddX * swing, wobbleAmountToAddZ * swing);
        wobbleAmountToAddX = Push(wobbleAmountToAddX, velocity.X + (angularVelocity.Z * rollMultiplier));
        wobbleAmountToAddZ = Push(wobbleAmountToAddZ, velocity.Z + (angularVelocity.X * pitchMultiplier));
        if (materialInstance is not null)
        {
            // A full control at the usual 0.8 gives -0.2 + 0.7 * 0.8 = 0.36 for the shader.
            var fill = Scalar.Lerp(MinFillAmount, MaxFillAmount, fillAmountControl.Current * maxFillAmount);
            materialInstance.Set(WobbleX, new Vector4(x, 0, 0, 0));
            materialInstance.Set(WobbleZ, new Vector4(z, 0, 0, 0));
            // Uses the amounts without the swing, so the mask does not vanish each time the sine
            // crosses zero.
            materialInstance.Set(LiquidMask, new Vector4((MathF.Abs(wobbleAmountToAddX) + MathF.Abs(wobbleAmountToAddZ)) * 2, 0, 0, 0));
            materialInstance.Set(FillAmount, new Vector4(fill, 0, 0, 0));
        }
    }

    private float Push(float wobble, float push)
    {
        // A push beyond 1 either way counts as 1: with 0.02, a push of 5 adds 0.02 and one of 0.5
        // adds 0.01. Both limits must not be negative, or the bounds would cross.
        var added = Scalar.Clamp(maxWobbleIncrease * push, -maxWobbleIncrease, maxWobbleIncrease);
        return Scalar.Clamp(wobble + added, -maxWobbleClamp, maxWobbleClamp);
    }

    private void Order(float fillAmount, float time)
    {
        if (!fillAmountControl.Finished)
        {
            // With 0.8 s left and a multiplier of 0.25, the running change ends in 0.2 s, still at
            // its own target.
            var rest = fillAmountControl.RemainingTime * speedUpFillAmountTimeMultiplier;
            fillAmountControl.Reset(fillAmountControl.Current, fillAmountControl.Target, rest);
            // Takes out and puts back each waiting order once, which keeps their order. One that
            // waits through several new orders is shortened each time: 1 s, 0.25 s, 0.0625 s.
            for (var i = animationsQueue.Count; i > 0; i--)
            {
                var waiting = animationsQueue.Dequeue();
                animationsQueue.Enqueue(waiting with { Time = waiting.Time * speedUpFillAmountTimeMultiplier });
            }
        }

        // Added after the loop, so the newest order keeps its full time.
        animationsQueue.Enqueue((fillAmount, time));
    }
}
