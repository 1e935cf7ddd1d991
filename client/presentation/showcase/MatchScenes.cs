using System.Numerics;
using Zell.Engine.Scenes;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Moments of a match.</summary>
internal static class MatchScenes
{
    private const float Floor = -1.2f;

    /// <summary>Each exists a second time, turned half a circle around the middle.</summary>
    private static readonly Vector3[] CoinHaulCoins =
    [
        new(-4.7f, 0, 0), new(-13.5f, 0, 0), new(-9, 0, 6), new(-9, 0, -6), new(0, 0, 4.7f), new(-17, 0, 8), new(-17, 0, -8),
        new(-14.5f, 0.6f, 23), new(-11.5f, 0.6f, 23), new(4.5f, 0.6f, 21.5f), new(-1.5f, 0.6f, 23), new(-22, Floor, 18),
        new(-18, Floor, 18),
        new(-3, Floor, 17), new(3, Floor, 17), new(29, Floor, 19), new(32, Floor, 17), new(38.5f, Floor, 16), new(42, Floor, 18),
        new(-42, Floor, 20), new(-33, Floor, 16), new(16, Floor, 23), new(-27, Floor, 0),
    ];

    private static readonly Vector3[] PlaygroundCoins =
    [
        new(-6, 0.1f, 0), new(0, 0.1f, 6), new(-4.5f, 0.06f, 14.5f), new(-9, 1.8f, 27.5f), new(-6, 1.8f, 27.5f), new(7, 1.8f, 27.5f),
        new(31.5f, 0.06f, 3), new(31.5f, 0.06f, -3), new(47.5f, 0.04f, 20), new(-47.5f, 0.04f, 20), new(-38, 0.04f, 28), new(38, 0.04f, 28),
    ];

    public static void Chase()
    {
        OpenCoinHaul(new(-4.7f, 0, 0), new(-13.5f, 0, 0));
        var me = Figures.Vehicle("buggy", new Vector3(-9, 0, -2.2f), 78, new Outfit("TeamA", "bubble", Steer: -14));
        Lean(me, 0, 2.5f);
        Figures.Vehicle("scout", new Vector3(-3.6f, 0, 3.2f), 64, new Outfit("TeamA", "pellets", Steer: 10));
        var dozer = Figures.Vehicle("dozer", new Vector3(8.5f, 0, 1.8f), 283, new Outfit("TeamB", "turret", Steer: 10));
        var stunned = Figures.Vehicle("racer", new Vector3(2.6f, 1.6f, -4.6f), 150, new Outfit("TeamB", "rocket", Height: 1.6f));
        Lean(stunned, -8, 10);
        Figures.Vehicle("hauler", new Vector3(15, 0, -6.5f), 290, new Outfit("TeamB", "pulse"));
        Figures.Bubble(new Vector3(2.6f, 2.4f, -4.6f), 2.3f);
        StillEffect.Show(new StunEffect(), new Vector3(2.6f, 2.4f, -4.6f), 0.3f);
        StillEffect.Show(new ExplosionEffect(), new Vector3(9.5f, 1.2f, 5.4f), 0.22f);

        var slide = (me.Transform.Forward * 7) - (me.Transform.Right * 3.5f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            StillEffect.Show(new DustEffect(), At(me, new(0.9f * side, -0.7f, -1.3f)), 5, velocity: slide, size: 0.66f, seed: 3 + side);
        }

        var muzzle = At(dozer, new Vector3(0.26f, 1.06f, 1.7f));
        StillEffect.Show(new MuzzleEffect(), muzzle, 0.02f, dozer.Transform.Forward);
        for (var i = 1; i < 4; i++)
        {
            StillEffect.Show(new PelletEffect(), muzzle + (dozer.Transform.Forward * (i * 2.6f)), 1, dozer.Transform.Forward);
        }

        Showcase.ChaseCamera(me, 0);
    }

    public static void Delivery()
    {
        OpenCoinHaul(new Vector3(-27, Floor, 0));
        var zone = new Vector3(-35.8f, Floor, 0);
        var me = Figures.Vehicle("hauler", new Vector3(-26.6f, Floor, -3.6f), 276, new Outfit("TeamA", "pulse", Steer: 12));
        for (var i = 0; i < 5; i++)
        {
            var along = 0.16f + (i * 0.17f);
            var at = Vector3.Lerp(At(me, new(0, 0.8f, -0.8f)), zone + new Vector3(0, 0.4f, 0.3f), along);
            Figures.Thing("props/coin", at + new Vector3(0, 10 * along * (1 - along), (0.3f * i) - 0.6f), (i * 80) + 70, 1.1f);
        }

        StillEffect.Show(new CoinTakenEffect(), zone + new Vector3(0, 1.1f, 0.3f), 0.13f);
        var struck = new Outfit("TeamB", "pellets", Flash: 0.35f, Height: 0.7f);
        var hit = Figures.Vehicle("scout", new Vector3(-42.5f, Floor + 0.7f, -5.4f), 75, struck);
        Lean(hit, -14, 14);
        StillEffect.Show(new SparksEffect(), At(hit, new(0.4f, 0.2f, 0.9f)), 0.07f, new Vector3(0.8f, 0.6f, 0.2f));
        var racer = Figures.Vehicle("racer", new Vector3(-37.5f, Floor, 7.5f), 128, new Outfit("TeamB", "rocket", Steer: 12));
        StillEffect.Show(new BoostEffect(), At(racer, new(0, -0.06f, -1.55f)), 0.31f, racer.Transform.Forward, seed: 9);
        Figures.Vehicle("buggy", new Vector3(-31.5f, Floor, -9.4f), 290, new Outfit("TeamA", "bubble", Steer: -10));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var wheel = At(me, new Vector3(side, -0.8f, -1.7f));
            StillEffect.Show(new DustEffect(), wheel, 5, velocity: me.Transform.Forward * 7, size: 0.55f, seed: 6 + side);
        }

        Showcase.ChaseCamera(me, Floor);
    }

    public static void CoinHaul()
    {
        OpenCoinHaul();
        Crowd(0);
        Showcase.Camera(new Vector3(-74, 44, -38), new Vector3(-3, -4, 0), 40);
    }

    public static void Playground()
    {
        Showcase.Level("playground");
        Coins(PlaygroundCoins, []);
        Crowd(0.1f);
        Showcase.Camera(new Vector3(-88, 54, -48), new Vector3(-3, -6, 0), 40);
    }

    private static void OpenCoinHaul(params ReadOnlySpan<Vector3> taken)
    {
        Showcase.Level("coin-haul");
        Coins(CoinHaulCoins, taken);
        Figures.DropZone(new Vector3(-35.8f, Floor, 0), 0, "TeamA");
        Figures.DropZone(new Vector3(35.8f, Floor, 0), 180, "TeamB");
    }

    private static void Coins(ReadOnlySpan<Vector3> places, ReadOnlySpan<Vector3> taken)
    {
        for (var i = 0; i < places.Length; i++)
        {
            if (!taken.Contains(places[i]))
            {
                Figures.Coin(places[i], i);
            }

            Figures.Coin(places[i] * new Vector3(-1, 1, -1), i + 50);
        }
    }

    private static void Crowd(float ground)
    {
        string[] vehicles = ["scout", "racer", "buggy", "hauler", "dozer", "scout"];
        string[] gadgets = ["pellets", "rocket", "bubble", "pulse", "turret", "beam"];
        for (var i = 0; i < vehicles.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.05f);
            var outfit = new Outfit(i % 2 == 0 ? "TeamA" : "TeamB", gadgets[i]);
            Figures.Vehicle(vehicles[i], new Vector3(cos * 15, ground, sin * 7), (i * 60) + 20, outfit);
        }
    }

    private static Vector3 At(SceneObject thing, Vector3 local) => Vector3.Transform(local, thing.Transform.LocalToWorld);

    private static void Lean(SceneObject thing, float pitch, float roll) => thing.Transform.Rotation *=
        Quaternion.CreateFromYawPitchRoll(0, pitch * (MathF.PI / 180), roll * (MathF.PI / 180));
}
