using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>
/// Drives like somebody who explores a level: from one place to another at full throttle, with a jump or a spin now and then. When
/// the vehicle does not get on, he reverses. For a while now and then he holds the controls any old way.
/// </summary>
internal sealed class RoamingDriver(EntityManager entities, Entity vehicle, IReadOnlyList<Vector3> places, uint seed)
{
    public const float DeltaTime = 1f / 30;

    /// <summary>A vehicle that stays within so many metres doesn't get on.</summary>
    private const float Progress = 4;

    /// <summary>A vehicle that stays within so many metres is caught in something.</summary>
    private const float Freedom = 1.5f;

    private static readonly PlayerInputActions[] Tricks =
    [
        PlayerInputActions.Jump, PlayerInputActions.Jump, PlayerInputActions.Turn180, PlayerInputActions.Turn90Left,
        PlayerInputActions.Turn90Right, PlayerInputActions.SpinUp, PlayerInputActions.SpinLeft,
    ];

    private Xorshift random = new(seed);
    private Vector3 goal = places[0];
    private Vector3 progressPlace;
    private float progressTime;
    private Vector3 freePlace;
    private float goalTime = 15;
    private float reverseTime;
    private float wildTime;
    private VehicleControl held;

    public Entity Vehicle => vehicle;

    public Vector3 Position => entities.Read<Translation>(vehicle).Value;

    /// <summary>The seconds for which the vehicle has been in one place, however the driver tried to leave it.</summary>
    public float CaughtTime { get; private set; }

    /// <summary>The seconds for which the vehicle has been lying on its side or its back.</summary>
    public float LyingTime { get; private set; }

    public int PlacesReached { get; private set; }

    public void Drive()
    {
        var position = Position;
        var rotation = entities.Read<Rotation>(vehicle).Value;
        var getsOn = Vector3.Distance(position, progressPlace) > Progress;
        (progressPlace, progressTime) = getsOn ? (position, 0) : (progressPlace, progressTime + DeltaTime);
        var isFree = Vector3.Distance(position, freePlace) > Freedom;
        (freePlace, CaughtTime) = isFree ? (position, 0) : (freePlace, CaughtTime + DeltaTime);
        LyingTime = rotation.Up().Y < 0.5f ? LyingTime + DeltaTime : 0;
        ChooseGoal(position);

        reverseTime -= DeltaTime;
        wildTime -= DeltaTime;
        if (progressTime > 1.5f && reverseTime < -1.5f)
        {
            // What is straight ahead can't be passed, so he looks for another place to go.
            (reverseTime, goalTime) = (random.NextFloat(1, 2), 0);
            held = new VehicleControl { Throttle = -1, Steering = random.NextInt(3) - 1 };
        }
        else if (reverseTime < 0 && wildTime < -8)
        {
            wildTime = random.NextFloat(0, 3);
            held = new VehicleControl { Throttle = random.NextInt(4) == 0 ? -1 : 1, Steering = random.NextInt(3) - 1 };
        }

        var control = reverseTime > 0 || wildTime > 0 ? held : SteerTo(position, rotation);
        control.Actions = random.NextInt(120) == 0 ? Tricks[random.NextInt(Tricks.Length)] : 0;
        entities.Write<VehicleControl>(vehicle) = control;
    }

    private void ChooseGoal(Vector3 position)
    {
        goalTime -= DeltaTime;
        var isReached = Vector3.Distance(position, goal) < 4;
        if (isReached || goalTime < 0)
        {
            PlacesReached += isReached ? 1 : 0;
            goal = places[random.NextInt(places.Count)];
            goalTime = 15;
        }
    }

    private VehicleControl SteerTo(Vector3 position, Quaternion rotation)
    {
        var way = Vector3.Transform(goal - position, Quaternion.Conjugate(rotation));
        var angle = MathF.Atan2(way.X, way.Z);
        return new VehicleControl
        {
            Steering = Math.Clamp(angle * 2, -1, 1),
            Throttle = MathF.Abs(angle) > 1 && way.Length() < 12 ? 0.4f : 1,
        };
    }
}
