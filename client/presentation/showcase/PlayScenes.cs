using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Scenes in which one can watch what happens in a match, over and over.</summary>
public static class PlayScenes
{
    private static readonly string[] Vehicles = ["scout", "racer", "buggy", "hauler", "dozer"];
    private static readonly string[] StunNames = ["jolt", "spin-out", "bubble", "stall", "tumble"];

    /// <summary>Lets <see cref="Showcase"/> know them.</summary>
    public static void Register()
    {
        Showcase.Add("stuns", Stuns);
        Showcase.Add("gadgets", Gadgets);
        Showcase.Add("damage", Damage);
        Showcase.Add("coins", Coins);
        Showcase.Add("loads", Loads);
    }

    /// <summary>The five ways of being stunned, nearby and far away.</summary>
    private static void Stuns()
    {
        Showcase.Level("coin-haul");
        for (var i = 0; i < StunNames.Length; i++)
        {
            Stun(Vehicles[i], StunNames[i], new Vector3(9.6f - (i * 4.8f), 0, 4), 25);
            Stun(Vehicles[4 - i], StunNames[i], new Vector3(26 - (i * 13), -1.2f, -24), 60 * i);
        }

        Showcase.Camera(new Vector3(0, 5.5f, 18), new Vector3(0, 1.2f, 0), 46);
    }

    private static void Stun(string vehicle, string stun, Vector3 at, float turn)
    {
        var id = Actors.Load<StunnedStateConfiguration>("data/stuns/" + stun).GetId();
        var lift = stun is "bubble" or "tumble" ? 1 : 0;
        var visuals = Actors.Vehicle(vehicle, at + new Vector3(0, lift, 0), turn).GetInChildren<StunnedTargetVisuals>()!;
        if (stun == "jolt")
        {
            Actors.Repeat(0.5f, () => visuals.OnStartStunnedState(id));
        }
        else
        {
            visuals.OnStartStunnedState(id);
        }
    }

    /// <summary>Everybody fires.</summary>
    private static void Gadgets()
    {
        Showcase.Level("coin-haul");
        for (var i = 0; i < Vehicles.Length; i++)
        {
            Use(Actors.Vehicle(Vehicles[i], new Vector3(6 - (i % 2 * 9), 0, 5 - (i * 3.2f)), 285).GetInChildren<GadgetVisuals>()!);
        }

        Use(Actors.Place("objects/gadgets/beam", new Vector3(-1, 0.5f, -12), 285).GetRequired<GadgetVisuals>());
        Showcase.Camera(new Vector3(0, 5.5f, 18), new Vector3(0, 1.2f, 0), 46);
    }

    private static void Use(GadgetVisuals gadget)
    {
        gadget.OnStartActivation();
        gadget.UpdateHasTarget(false);
        Actors.Repeat(0.8f, gadget.OnGadgetExecuted);
    }

    /// <summary>Vehicles are hit, burn, explode and come back.</summary>
    private static void Damage()
    {
        Showcase.Level("coin-haul");
        var hit = Actors.Vehicle("racer", new Vector3(7, 0, 3), 40, Side.Own).GetRequired<HealthVisuals>();
        var health = 1f;
        Actors.Repeat(0.5f, () => hit.OnHealthChanged(health -= 0.01f));

        var wreck = Actors.Vehicle("buggy", new Vector3(2, 0, 3), 40, Side.Other).GetRequired<VehicleVisualEffects>();
        wreck.ReceiveNewStatus(isOnGround: true, activePhysicsModifiersMask: 0, speedPercent: 0, health: 0);

        var lost = Actors.Vehicle("scout", new Vector3(-5, 0, 3), 40, Side.Other).GetRequired<VehicleVisibility>();
        Actors.Repeat(1.2f, () => lost.SetVisibility(!lost.IsVisible));

        var rammed = Actors.Vehicle("dozer", new Vector3(-11, 0, 1), 60, Side.Own).GetRequired<VehicleImpactVisuals>();
        Actors.Repeat(1, () => rammed.OnCollision(Vector3.UnitX));
        Actors.Repeat(1, () => rammed.OnLand(1.5f), delay: 0.5f);
        Showcase.Camera(new Vector3(-1.5f, 4.5f, 17), new Vector3(-1.5f, 1.2f, 0), 46);
    }

    /// <summary>Coins lie about, are carried and brought home.</summary>
    private static void Coins()
    {
        Showcase.Level("coin-haul");
        var zone = Actors.Place("objects/zones/TeamA", new Vector3(-35.8f, -1.2f, 0)).GetRequired<CollectableContainer>();
        Actors.Place("objects/zones/TeamB", new Vector3(35.8f, -1.2f, 0), 180);
        var carrier = Actors.Vehicle("buggy", new Vector3(-29.5f, -1.2f, 3), 250, Side.Own).GetRequired<CollectableContainer>();
        Actors.Vehicle("dozer", new Vector3(-40, -1.2f, 7), 160, Side.Other);
        for (var i = 0; i < 5; i++)
        {
            Actors.Place("objects/coins/coin", new Vector3(-26 + (i * 2.5f), -0.6f, -5 - (i % 2 * 3)));
            Haul(carrier, zone, new Vector3(-27.5f, -0.6f, 6 - (i * 1.8f)));
        }

        Showcase.Camera(new Vector3(-22, 3.2f, 5), new Vector3(-36, 1.2f, -0.5f), 58);
    }

    /// <summary>Each vehicle with one coin, with some and with many.</summary>
    private static void Loads()
    {
        Showcase.Level("coin-haul");
        foreach (var (row, coins) in new[] { 1, 5, 12 }.Index())
        {
            for (var i = 0; i < Vehicles.Length; i++)
            {
                var at = new Vector3(8.8f - (i * 4.4f), 0, 5 - (row * 7));
                Actors.GiveCoins(Actors.Vehicle(Vehicles[i], at, 180 - (row * 45)).GetRequired<CollectableContainer>(), coins);
            }
        }

        Showcase.Camera(new Vector3(0, 7.5f, 18), new Vector3(0, 1.2f, -1), 50);
    }

    /// <summary>Takes a coin, delivers it and begins with another one.</summary>
    private static void Haul(CollectableContainer carrier, CollectableContainer zone, Vector3 at)
    {
        CollectableVisuals? coin = null;
        Actors.Repeat(4, () =>
        {
            coin?.Owner.Destroy();
            coin = Actors.Place("objects/coins/coin", at).GetRequired<CollectableVisuals>();
        });
        Actors.Repeat(4, () => Give(CollectableState.Collected, carrier), delay: 0.6f);
        Actors.Repeat(4, () => Give(CollectableState.Deposited, zone), delay: 2);

        void Give(CollectableState state, CollectableContainer to) =>
            coin!.UpdateCollectableState(new CollectableComponent { state = state }, to);
    }
}
