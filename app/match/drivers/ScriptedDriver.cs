using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>
/// Plays by a few fixed rules and through the same controls as a person: it fetches coins, carries them home, and rams and shoots
/// whoever is near. Nothing but the state of the match decides, so that the same match always goes the same way.
/// </summary>
public sealed class ScriptedDriver(IHcSession session, IHcPlayer player) : IHcPlayerInputSampler<PlayerInputComponent>
{
    private const int TicksBetweenPlans = 8;
    private const float StuckSeconds = 0.8f;
    private const float ReverseSeconds = 0.9f;

    private readonly SimulationSessionState rules = session.GetSessionState<SimulationSessionState>()!;
    private readonly DriverGoals goals = new(session.EntityManager);
    private readonly int playerId = session.GetPlayerId(player);
    private DriverMap? map;

    /// <summary>The seconds for which the vehicle has hardly moved; below 0 while it backs off.</summary>
    private float stuckTime;

    public PlayerInputComponent SampleInput()
    {
        var input = new PlayerInput { IsReady = true };
        var vehicle = rules.GetVehicleEntityForPlayerId(playerId);
        if (session.SimulationWorld.Find<PhysicsBuildSystem>()?.PhysicsWorld is { } physics
            && session.EntityManager.TryRead<HcRigidbodyIndex>(vehicle, out var body)
            && (uint)body.index < (uint)physics.DynamicCount)
        {
            Drive(ref input, vehicle, physics, body.index);
        }

        return new PlayerInputComponent { input = input };
    }

    private void Drive(ref PlayerInput input, Entity vehicle, PhysicsWorld physics, int body)
    {
        var (position, rotation) = (physics.GetPosition(body), physics.GetRotation(body));
        var speed = physics.GetLinearVelocity(body).Length();
        if (map is null || (session.GetTimeComponent().simulationTick + playerId) % TicksBetweenPlans == 0)
        {
            map ??= new DriverMap(physics);
            map.Plan(position, goals.Choose(vehicle, position));
        }

        var place = map.Follow(position, steps: 2 + (int)(speed / 8), out var isJump);
        var way = Vector3.Transform((place - position) with { Y = 0 }, Quaternion.Conjugate(rotation));
        var angle = Trig.Atan2(way.X, way.Z);
        input.Steering = Scalar.Clamp(angle * 2, -1, 1);

        // A bend is only as tight as the vehicle is slow.
        input.Throttle = Scalar.Clamp(1.3f - MathF.Abs(angle), 0.3f, 1);
        input.Actions = isJump && MathF.Abs(angle) < 0.4f ? PlayerInputActions.Jump : PlayerInputActions.None;
        input.Gadget = goals.IsWorthShooting(vehicle, position, rotation);
        BackOffWhenStuck(ref input, speed);
    }

    private void BackOffWhenStuck(ref PlayerInput input, float speed)
    {
        var deltaTime = session.GetTimeComponent().fixedDeltaTime;
        stuckTime = stuckTime < 0 || speed < 2 ? stuckTime + deltaTime : 0;
        if (stuckTime > StuckSeconds)
        {
            stuckTime = -ReverseSeconds;

            // A jump, or a somersault for one that lies on its belly.
            input.Actions = PlayerInputActions.Jump | PlayerInputActions.SpinUp;
        }

        if (stuckTime < 0)
        {
            (input.Throttle, input.Steering) = (-1, -input.Steering);
        }
    }
}
