using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Equal vehicles fight with different gadgets, driven by a script that knows how each gadget wants to be used.</summary>
public class GadgetDuelTests : BattleFixture
{
    private const float DuelSeconds = 20;

    /// <summary>What a death costs its driver in time.</summary>
    private const float RespawnSeconds = 7;

    private static readonly string[] Gadgets = ["pellets", "rocket", "bubble", "pulse", "turret", "beam"];

    /// <summary>The seconds for which drivers just drive on, to come out of a circle.</summary>
    private readonly Dictionary<Entity, float> drivingOn = [];

    [Fact]
    public void NoGadgetAlwaysWinsOrLoses()
    {
        // These drivers run into each other, and what that costs is no gadget's merit.
        Session.SimulationWorld.System<VehicleCollisionSystem>().Enabled = false;
        var costs = new float[Gadgets.Length, Gadgets.Length];
        for (var one = 0; one < Gadgets.Length; one++)
        {
            for (var other = 0; other < Gadgets.Length; other++)
            {
                if (one != other)
                {
                    Duel(Gadgets[one], Gadgets[other], ref costs[one, other], ref costs[other, one]);
                }
            }
        }

        for (var one = 0; one < Gadgets.Length; one++)
        {
            var shares = Enumerable.Range(0, Gadgets.Length).Where(other => other != one)
                .Select(other => costs[other, one] / (costs[one, other] + costs[other, one])).ToArray();
            var summary = $"{Gadgets[one]} wins {string.Join(", ", shares.Select(share => $"{share:F2}"))}";
            Assert.True(shares.Min() < 0.55f && shares.Max() > 0.45f && shares.All(share => share is > 0.25f and < 0.75f), summary);
        }
    }

    /// <summary>Lets two vehicles fight and adds up the time that it costs each: out of control, or dead.</summary>
    private void Duel(string gadget, string otherGadget, ref float cost, ref float otherCost)
    {
        foreach (var (x, heading, otherHeading) in new[] { (15f, 0f, 180f), (0f, 90f, 200f) })
        {
            var one = AddVehicle("buggy", 0, 0, heading);
            var other = AddVehicle("buggy", x, 50, otherHeading);
            Mount(gadget, one);
            Mount(otherGadget, other);
            Run(DeltaTime);
            for (var time = 0f; time < DuelSeconds; time += DeltaTime)
            {
                var control = Drive(one, other, gadget);
                Entities.Write<VehicleControl>(other) = Drive(other, one, otherGadget);
                Entities.Write<VehicleControl>(one) = control;
                Run(DeltaTime);
                cost += TimeLost(one);
                otherCost += TimeLost(other);
            }

            cost += DamageOf(one) / 100 * RespawnSeconds;
            otherCost += DamageOf(other) / 100 * RespawnSeconds;
            Entities.Destroy([one, other]);
        }
    }

    private float TimeLost(Entity vehicle)
    {
        var table = Session.SimulationWorld.System<StunnedStatesTableSystem>().StunnedStatesTable;
        return Entities.Read<StunnableComponent>(vehicle).IsVehicleMechanicsStunned(table) ? DeltaTime : 0;
    }

    private VehicleControl Drive(Entity vehicle, Entity enemy, string gadget)
    {
        var (position, rotation) = (PositionOf(vehicle), Entities.Read<Rotation>(vehicle).Value);
        var distance = Vector3.Distance(position, PositionOf(enemy));
        var way = Vector3.Transform(PositionOf(enemy) - position, Quaternion.Conjugate(rotation));
        var angle = MathF.Atan2(way.X, way.Z) * Scalar.RadiansToDegrees;
        var (bestDistance, fires) = gadget switch
        {
            "pulse" => (0, distance < 8),
            "rocket" => (25, HasTarget()),
            "pellets" or "turret" => (18, HasTarget()),
            "bubble" => (12, HasTarget()),
            _ => (7, HasTarget()),
        };

        var rest = drivingOn.GetValueOrDefault(vehicle) - DeltaTime;
        drivingOn[vehicle] = rest <= 0 && distance < 8 && MathF.Abs(angle) > 60 ? 1.2f : rest;
        return new VehicleControl
        {
            Steering = rest > 0 ? 0 : Scalar.Clamp(angle / 25, -1, 1),
            Throttle = rest > 0 || distance > bestDistance ? 1 : 0.3f,
            Gadget = fires,
        };

        bool HasTarget() => Entities.Read<GadgetComponent>(vehicle).HasTarget;
    }
}
