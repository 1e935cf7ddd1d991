using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using static Zell.Engine.Diagnostics.DebugShapes;

namespace Zell.Clankers.Presentation;

/// <summary>The parts of the game, side by side.</summary>
internal static class ThingScenes
{
    /// <summary>All that there are, side by side, the smallest first.</summary>
    public static void Vehicles()
    {
        Showcase.Level("coin-haul");
        var all = Actors.Load<VehicleManagerSettings>("data/match/vehicles").vehicles
            .Select(vehicle => Actors.Vehicle(vehicle.Name, Vector3.Zero, 32).GetRequired<VehicleModel>())
            .OrderBy(vehicle => vehicle.Radius).ToArray();
        var width = all.Sum(vehicle => vehicle.Radius * 2);
        var left = width / 2;
        foreach (var vehicle in all)
        {
            vehicle.Transform.Position += new Vector3(left - vehicle.Radius, 0, 0);
            left -= vehicle.Radius * 2;
        }

        Showcase.Camera(new Vector3(0, 2.7f, width * 1.05f), new Vector3(0, 1.75f, 0), 34);
    }

    public static void Things()
    {
        Showcase.Level("coin-haul");
        (string Model, float X, float Z, float Turn, float Scale)[] all =
        [
            ("props/pilot", 5.9f, 4.6f, 25, 1.3f), ("gadgets/pellets", 4.1f, 4.6f, 35, 1.2f), ("gadgets/rocket", 2.7f, 4.6f, 35, 1.2f),
            ("gadgets/bubble", 1.2f, 4.6f, 35, 1.2f), ("gadgets/pulse", -0.2f, 4.6f, 35, 1.2f), ("gadgets/turret", -1.7f, 4.6f, 35, 1.2f),
            ("gadgets/beam", -3.3f, 4.6f, 35, 1.2f), ("props/mark-TeamA", 7.3f, 2.4f, 15, 1.3f), ("props/mark-TeamB", 6.1f, 2.2f, 15, 1.3f),
            ("props/cone", 4.6f, 1.6f, 20, 1.1f), ("props/skittle", 3.2f, 1.4f, 0, 1.1f), ("props/drum", 1.6f, 1.2f, 0, 1.1f),
            ("props/crate", -0.3f, 1.0f, 25, 1.1f), ("props/tyres", -2.3f, 1.0f, 0, 1.1f), ("props/ball", -4.6f, 0.8f, 0, 1.1f),
            ("props/plant", 9, -3, 0, 1), ("roof/vent", 6.2f, -3.2f, 0, 1), ("roof/cooler", 2.5f, -3.6f, 20, 1),
            ("props/pencil", -2.6f, -3.4f, 70, 1),
            ("props/blocks", 8.6f, -9, 0, 1), ("props/rings", 3.2f, -9.4f, 0, 1), ("roof/zone-TeamB", -7, -11.4f, 0, 0.72f),
        ];
        foreach (var (model, x, z, turn, scale) in all)
        {
            Figures.Thing(model, new Vector3(x, 0.04f, z), turn, scale, model == "props/pilot" ? "TeamA" : null);
        }

        Figures.Thing("roof/sign-TeamB", new Vector3(-7, 4, -11.4f), 20, 0.8f, "TeamB");
        Figures.Coin(new Vector3(-5.2f, 0, 4.2f), 0);
        Showcase.Camera(new Vector3(0.4f, 6.6f, 15.5f), new Vector3(0.3f, 0.7f, 0), 38);
    }

    public static void Effects()
    {
        Showcase.Level("coin-haul");
        Figures.Vehicle("hauler", new Vector3(7.4f, 1.3f, -1), 30, new Outfit("TeamB", "pulse", Height: 1.3f));
        Figures.Bubble(new Vector3(7.4f, 2.5f, -1), 2.7f);
        StillEffect.Show(new StunEffect(), new Vector3(7.4f, 2.5f, -1), 0);
        StillEffect.Show(new ExplosionEffect(), new Vector3(-7.5f, 1.2f, -3), 0.24f);

        var rocket = Figures.Thing("gadgets/rocket-shot", new Vector3(-3.2f, 2.6f, -1.4f), 250, 1.2f).Transform;
        StillEffect.Show(new RocketEffect(), rocket.Position - (rocket.Forward * 0.5f), 5, rocket.Forward, rocket.Forward * 11);

        var racer = Figures.Vehicle("racer", new Vector3(2.2f, 0, 3.4f), 262, new Outfit("TeamA", "rocket")).Transform;
        var exhaust = Vector3.Transform(new Vector3(0, -0.06f, -1.55f), racer.LocalToWorld);
        StillEffect.Show(new BoostEffect(), exhaust, 0.31f, racer.Forward, seed: 9);
        var wheel = Vector3.Transform(new Vector3(0.8f, -0.6f, -1.2f), racer.LocalToWorld);
        StillEffect.Show(new DustEffect(), wheel, 5, velocity: racer.Forward * 9, size: 0.7f);

        var scout = Figures.Vehicle("scout", new Vector3(-4.6f, 0, 3.6f), 250, new Outfit("TeamB", "pellets")).Transform;
        var muzzle = Vector3.Transform(new Vector3(0, 0.8f, -0.1f), scout.LocalToWorld);
        StillEffect.Show(new MuzzleEffect(), muzzle, 0.01f, scout.Forward);
        StillEffect.Show(new PelletEffect(), muzzle + (scout.Forward * 2.6f), 1, scout.Forward);
        StillEffect.Show(new SparksEffect(), muzzle + (scout.Forward * 4.2f), 0.09f, Vector3.UnitY - scout.Forward);

        Figures.Coin(new Vector3(0.4f, 0, -3), 3);
        StillEffect.Show(new CoinTakenEffect(), new Vector3(3.4f, 1.4f, -3), 0.14f);
        Showcase.Camera(new Vector3(0, 4.6f, 16), new Vector3(0, 1.6f, 0), 41);
    }

    /// <summary>What developers can draw into the world, partly behind a vehicle.</summary>
    public static void DebugShapes()
    {
        Showcase.Level("coin-haul");
        Figures.Vehicle("racer", new Vector3(0, 0, 3), 90, new Outfit("TeamA", "rocket"));
        Runtime.Current.DebugLines.IsDrawn = true;   // from the first frame on
        DebugPoint(new Vector3(-4, 1.5f, 0), scale: 1.5f, duration: float.MaxValue);
        DebugCircle(new Vector3(-1.4f, 1.2f, 0), new Vector3(0, 1, 0.4f), Color.Hex(0x40FF60), 1.2f, float.MaxValue, depthTest: false);
        DebugCone(new Vector3(2, 0.3f, 0), new Vector3(0, 2, 0), Color.Hex(0x40A0FF), 30, float.MaxValue);
        DebugArrow(new Vector3(4, 0.5f, 0), new Vector3(1.5f, 1.5f, 0), Color.Hex(0xFF4040), float.MaxValue);
        Showcase.Camera(new Vector3(0, 4.2f, 11), new Vector3(0, 1.2f, 0), 41);
    }
}
