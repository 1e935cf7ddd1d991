using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Animation;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>Scenes for what makes a toy look alive.</summary>
public static class LivelyScenes
{
    private static readonly string[] Vehicles = ["scout", "racer", "buggy", "hauler", "dozer"];

    /// <summary>Lets <see cref="Showcase"/> know them.</summary>
    public static void Register()
    {
        Showcase.Add("pilots", Pilots);
        Showcase.Add("reactions", Reactions);
    }

    /// <summary>Everything on vehicles and gadgets that moves by itself: they turn, brake, jump and fire. In front of them, toys do as they like.</summary>
    private static void Reactions()
    {
        Showcase.Level("coin-haul");
        for (var i = 0; i < Vehicles.Length; i++)
        {
            var vehicle = Actors.Vehicle(Vehicles[i], new Vector3(7.4f - (i * 3.9f), 0, 4 - (i * 0.4f)), 130 - (i * 3), i % 2 == 0 ? Side.Own : Side.Other);
            var motion = vehicle.GetAllInChildren<VehicleMotionReceiver>();
            var actions = vehicle.GetAllInChildren<VehicleActionsReceiver>();
            var gadget = vehicle.GetInChildren<GadgetVisuals>()!;
            var (time, turn) = (i * 0.7f, vehicle.Transform.Rotation);
            gadget.OnGetGadgetConfigData(new GadgetData { Cooldown = 1.6f });
            Actors.Repeat(0.02f, () =>
            {
                time += 0.02f;
                var swing = MathF.Sin(time * 2.2f);
                vehicle.Transform.Rotation = turn * Quaternion.AboutAxis(Vector3.UnitY, 16 * swing);
                var data = new VehicleMotionData
                {
                    LocalVelocity = new Vector3(3 * swing, 0, 6),
                    LocalAcceleration = new Vector3(9 * swing, 0, 12 * MathF.Sin(time * 3.1f)),
                    ForwardVelocityPercent = 0.5f,
                };
                motion.ForEach(receiver => receiver.ReceiveMotionData(data));
            });
            Actors.Repeat(1.8f, () => actions.ForEach(receiver => receiver.ReceiveNewActionState(VehicleMechanicsActionStates.Jump)), delay: 0.4f);
            Actors.Repeat(3, gadget.OnStartActivation, delay: 0.1f);
            Actors.Repeat(3, gadget.OnGadgetExecuted, delay: 0.8f);
            Actors.Repeat(3, gadget.OnStopActivation, delay: 0.85f);
            Actors.Repeat(3, gadget.OnStartCooldown, delay: 0.9f);
            Actors.Repeat(3, gadget.OnStopCooldown, delay: 2.5f);
        }

        var doubter = Actors.Place("objects/scenery/parade", Vector3.Zero).GetInChildren<VehicleMaskAnim>()!;
        Actors.Repeat(2.5f, () => doubter.play = true, delay: 1);
        Actors.Repeat(4, () => Actors.Place("objects/scenery/surprise", new Vector3(-4.6f, 0, 7.2f)));
        Showcase.Camera(new Vector3(-0.4f, 4.2f, 15), new Vector3(-0.4f, 1.1f, 3), 46);
    }

    /// <summary>Five drivers steer, look about and take things to heart: from the left, a ram, a shot, coins, a hit and a delivery.</summary>
    private static void Pilots()
    {
        Showcase.Level("coin-haul");
        for (var i = 0; i < Vehicles.Length; i++)
        {
            var vehicle = Actors.Vehicle(Vehicles[i], new Vector3(6.6f - (i * 3.4f), 0, 5.5f - (i * 0.5f)), 12 - (i * 4), i % 2 == 0 ? Side.Own : Side.Other);
            var mount = vehicle.GetRequired<VehicleMountBase>();
            var (steering, phase) = (0f, i * 1.3f);
            Actors.Repeat(0.05f, () =>
            {
                phase += 0.05f;
                steering = MathF.Sin(phase * 1.7f);
                mount.OnExport(new VehicleControl { Steering = steering, Throttle = 1 });
            });
            switch (i)
            {
                case 0:
                    Actors.Repeat(2, mount.OnCollision, delay: 1);
                    break;
                case 1:
                    Actors.Repeat(2, mount.OnGadgetExecuted, delay: 1);
                    break;
                case 2:
                    Load(vehicle.GetRequired<CollectableContainer>(), vehicle.Transform.Position);
                    break;
                case 3:
                    Actors.Repeat(2, () => mount.OnGadgetHit(0), delay: 1);
                    break;
                default:
                    Actors.Repeat(2, () => vehicle.GetRequired<CollectableContainer>().OnScore?.Invoke(), delay: 1);
                    break;
            }
        }

        string[] moods = ["idle_break0", "idle_break1", "Win", "Lose"];
        for (var i = 0; i < moods.Length; i++)
        {
            var (mood, at) = (Animator.ParameterId(moods[i]), new Vector3(3.9f - (i * 2.4f), 0, 9));
            var figure = Actors.Place("objects/pilots/standing", at).GetInChildren<Animator>()!;
            Actors.Repeat(3, () => figure.SetTrigger(mood), delay: 0.5f);
        }

        Showcase.Camera(new Vector3(0, 3.4f, 17), new Vector3(0, 0.8f, 5), 42);
    }

    private static void Load(CollectableContainer carrier, Vector3 at)
    {
        for (var i = 0; i < 4; i++)
        {
            var coin = Actors.Place("objects/coins/coin", at + new Vector3(i, 0, 3)).GetRequired<CollectableVisuals>();
            Actors.Repeat(1000, () => coin.UpdateCollectableState(new CollectableComponent { state = CollectableState.Collected }, carrier), 0.2f + (i * 0.2f));
        }
    }
}
