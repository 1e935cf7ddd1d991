using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>From the way and what stands in it to steering, throttle and jumps.</summary>
public sealed partial class Navigator
{
    private const int SampleCount = 4;
    private const int MostInputs = 10;

    /// <summary>On its way the bot is found no further from its last place than that.</summary>
    private const float FurthestStep = 12;

    private const float StuckSpeed = 2;
    private const float CrawlingSpeed = 1;

    /// <summary>As near as that to its goal, the bot takes no notice of what stands behind the goal.</summary>
    private const float RoomBehindGoal = 4;

    private const float StuckSeconds = 0.8f;
    private const float BackOffSeconds = 0.9f;

    /// <summary>Who hasn't come that far within a while is stuck as well, however busily he goes to and fro.</summary>
    private const float Moved = 3;

    private const float PlaceSeconds = 2.5f;

    /// <summary>The path keeps clear of walls. Only what is nearer to it than that is in the way.</summary>
    private const float PathWidth = 2;

    /// <summary>A jump, or a somersault for one that lies on its belly; then it tries to look another way.</summary>
    private static readonly PlayerInputActions[] WaysOut =
        [PlayerInputActions.Jump | PlayerInputActions.SpinUp, PlayerInputActions.Turn90Left, PlayerInputActions.Turn90Right];

    private readonly Whiskers whiskers = new(agent);
    private readonly (Vector3 Position, Vector3 Direction)[] samples = new (Vector3, Vector3)[SampleCount];
    private readonly (float Steering, float Throttle)[] inputs = new (float, float)[MostInputs];
    private int inputCount;
    private bool isReversing;

    /// <summary>How far the bot has come on its way, in metres.</summary>
    private float progress;

    /// <summary>The seconds for which the vehicle has hardly moved; below 0 while it backs off.</summary>
    private float stuckTime;

    private Vector3 lastPlace;
    private float placeTime;
    private int attempts;

    private enum AvoidanceStyle
    {
        None = 0,
        Steer = 1,
        Jump = 2,
    }

    public Whiskers Feelers => whiskers;

    /// <summary>The places ahead that the bot steers by.</summary>
    public ReadOnlySpan<(Vector3 Position, Vector3 Direction)> Samples => samples;

    private void Rest()
    {
        (inputCount, stuckTime, isReversing) = (0, 0, false);
        ref var input = ref agent.playerInput;
        (input.Steering, input.Throttle, input.Brake, input.Actions) = (0, 0, false, PlayerInputActions.None);
    }

    private void Drive(VertexPath way)
    {
        var (steering, throttle, actions) = (0f, 0f, PlayerInputActions.None);
        if (agent.isOnGround)
        {
            var obstacle = whiskers.Feel();
            progress = way.FindNearest(agent.position, Scalar.Max(0, progress - FurthestStep), Scalar.Min(progress + FurthestStep, way.Length));
            var style = ChooseAvoidance(way, obstacle);
            LookAhead(way, obstacle, style);
            actions = ChooseAction(obstacle, style);
            (steering, throttle) = (Steer(), Accelerate(obstacle));
        }

        Submit(steering, throttle, actions);
        BackOffWhenStuck();
    }

    private AvoidanceStyle ChooseAvoidance(VertexPath way, in Obstacle obstacle)
    {
        if (!obstacle.IsValid || way.Length - progress < obstacle.Distance + RoomBehindGoal)
        {
            return AvoidanceStyle.None;
        }

        var facing = Vector3.Dot(Vectors.Normalize(agent.velocity), obstacle.Normal);
        if (Profile.allowJumpThroughWalls
            && obstacle.Height < agent.maxJumpHeight
            && whiskers.HitCount > 1
            && facing < -Trig.Cos(Profile.jumpWallAngleRange * Scalar.DegreesToRadians)
            && !agent.traitsSystem!.TryFindVehicle(obstacle.Entity, out _))
        {
            return AvoidanceStyle.Jump;
        }

        var nearest = way.PointAt(way.FindNearest(obstacle.Position, progress, way.Length));
        return obstacle.Distance < Profile.avoidanceDistance && Vector3.Distance(nearest, obstacle.Position) < PathWidth ? AvoidanceStyle.Steer : AvoidanceStyle.None;
    }

    /// <summary>Places ahead on the way, pushed away from an obstacle the more the nearer it is.</summary>
    private void LookAhead(VertexPath way, in Obstacle obstacle, AvoidanceStyle style)
    {
        var step = Scalar.Lerp(Profile.samplesDistance.X, Profile.samplesDistance.Y, agent.speed / agent.maxSpeed);
        var aside = Vector3.Zero;
        if (style == AvoidanceStyle.Steer)
        {
            var nearest = way.PointAt(way.FindNearest(obstacle.Position, 0, way.Length));
            aside = Vectors.Normalize((nearest - obstacle.Position) with { Y = 0 }) * ((1 - obstacle.Fraction) * Profile.avoidanceDistance);
            step *= Scalar.Max(obstacle.Fraction, 0.2f);
        }

        for (var sample = 0; sample < SampleCount; sample++)
        {
            var at = progress + (step * (sample + 1));
            samples[sample] = (way.PointAt(at) + aside, way.DirectionAt(at));
        }
    }

    private PlayerInputActions ChooseAction(in Obstacle obstacle, AvoidanceStyle style)
    {
        if (agent.actionState != VehicleMechanicsActionStates.None)
        {
            return PlayerInputActions.None;
        }

        var reach = (agent.velocity.Length() * (obstacle.Height / agent.jumpImpulse)) + agent.bounds.Max.Z;
        if (style == AvoidanceStyle.Jump && reach > obstacle.Distance)
        {
            return PlayerInputActions.Jump;
        }

        var right = Vector3.Cross(Vector3.UnitY, agent.direction);
        return Profile.allowTurnAround && IsAhead(-agent.direction, Profile.turnAroundAngleRange) ? PlayerInputActions.Turn180
            : Profile.allowRightTurn && IsAhead(-right, Profile.rightTurnAngleRange) ? PlayerInputActions.Turn90Left
            : Profile.allowRightTurn && IsAhead(right, Profile.rightTurnAngleRange) ? PlayerInputActions.Turn90Right
            : PlayerInputActions.None;
    }

    private bool IsAhead(Vector3 candidate, float range) => AngleBetween(samples[0].Direction, candidate) < range;

    private float Steer()
    {
        var angle = TurnTo(samples[0].Position - agent.position);
        isReversing = MathF.Abs(angle) >= Profile.minAngleToExitReverse && (isReversing || MathF.Abs(angle) > Profile.minAngleToEnterReverse);

        // Backwards the wheels must point the other way. At a crawl the plan decides, not the speed: that trembles.
        var isBackwards = stuckTime < 0 || agent.speed < -CrawlingSpeed || (agent.speed < CrawlingSpeed && isReversing);
        return Profile.steeringCurve.Evaluate(angle / agent.maxSteeringAngle) * (isBackwards ? -1 : 1);
    }

    private float Accelerate(in Obstacle obstacle)
    {
        var bend = 0f;
        foreach (var (_, direction) in samples)
        {
            bend = Scalar.Max(bend, AngleBetween(agent.direction, direction));
        }

        var freeWay = obstacle.IsValid ? obstacle.Distance / whiskers.Length : Profile.whiskersLength.Y / whiskers.Length;
        var share = Profile.targetSpeedFromTrackCurve.Evaluate(MathF.Abs(TurnTo(samples[^1].Direction)) / agent.maxSteeringAngle)
            + Profile.targetSpeedFromObstacleCurve.Evaluate(freeWay);
        var throttle = Profile.throttleCurve.Evaluate(bend / agent.maxSteeringAngle) + Scalar.Saturate(share) - (agent.speed / agent.maxSpeed);
        return isReversing ? -throttle : throttle;
    }

    /// <summary>Hands are not as quick as thoughts: what counts is the average of some ticks, within what a player can do.</summary>
    private void Submit(float steering, float throttle, PlayerInputActions actions)
    {
        inputs[inputCount++ % MostInputs] = (steering, throttle);
        var count = Math.Min(Math.Min(inputCount, MostInputs), Profile.inputDataSamples);
        var (steeringSum, throttleSum) = (0f, 0f);
        for (var last = 1; last <= count; last++)
        {
            var input = inputs[(inputCount - last) % MostInputs];
            (steeringSum, throttleSum) = (steeringSum + input.Steering, throttleSum + input.Throttle);
        }

        ref var result = ref agent.playerInput;
        result.Steering = Scalar.Clamp(steeringSum / count, -1, 1);
        result.Throttle = Scalar.Clamp(throttleSum / count, -1, 1);
        result.Actions = actions;
    }

    private void BackOffWhenStuck()
    {
        if (Vector3.Distance(agent.position, lastPlace) > Moved)
        {
            (lastPlace, placeTime, attempts) = (agent.position, 0, 0);
        }

        placeTime += agent.DeltaTime;
        stuckTime = stuckTime < 0 || agent.velocity.Length() < StuckSpeed ? stuckTime + agent.DeltaTime : 0;
        ref var input = ref agent.playerInput;
        if (stuckTime > StuckSeconds || (stuckTime >= 0 && placeTime > PlaceSeconds))
        {
            (stuckTime, placeTime) = (-BackOffSeconds, 0);
            input.Actions = WaysOut[attempts++ % WaysOut.Length];
        }

        if (stuckTime < 0)
        {
            // The first time it goes straight back, and then to either side.
            input.Throttle = -1;
            input.Steering = attempts == 1 ? input.Steering : attempts % 2 == 0 ? 1 : -1;
        }
    }

    /// <summary>Degrees from the bot's heading to a direction, as seen from above; positive to the right.</summary>
    private float TurnTo(Vector3 way)
    {
        var heading = agent.direction;
        return Trig.Atan2((heading.Z * way.X) - (heading.X * way.Z), (heading.X * way.X) + (heading.Z * way.Z)) * Scalar.RadiansToDegrees;
    }

    private static float AngleBetween(Vector3 a, Vector3 b) =>
        Trig.Acos(Scalar.Clamp(Vector3.Dot(a, b), -1, 1)) * Scalar.RadiansToDegrees;
}
