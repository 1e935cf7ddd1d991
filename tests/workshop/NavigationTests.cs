using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Workshop;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Workshop;

/// <summary>From solid shapes to ways between them.</summary>
public sealed class NavigationTests
{
    private const AreaMask Drivable = AreaMask.Ground | AreaMask.Drop;

    private static readonly ConvexShape Floor = ConvexShape.Box(new Vector3(60, 2, 40), new Vector3(0, -1, 0));

    [Fact]
    public void AWayGoesRoundAWallAndOverABridge()
    {
        // A wall across the floor with a gap at one end, and a ramp onto a deck.
        var mesh = NavigationBuilder.Build(
        [
            Floor,
            ConvexShape.Box(new Vector3(1, 3, 30), new Vector3(0, 1.5f, -5)),
            ConvexShape.Box(new Vector3(8, 3, 10), new Vector3(24, 1.5f, 0)),
            new ConvexShape([new(10, 0, -4), new(10, 0, 4), new(20, 3, -4), new(20, 3, 4), new(20, 0, -4), new(20, 0, 4)]),
        ], [new Vector3(-20, 0, 0)]);

        var path = Find(mesh, new Vector3(-20, 0, -5), new Vector3(24, 3, 0));
        Assert.Equal(3, path.Corners[^1].Position.Y, 0.05f);
        Assert.All(path.Corners.ToArray(), corner => Assert.True(MathF.Abs(corner.Position.X) > 1.8f || corner.Position.Z > 11.3f));
        Assert.InRange(path.Length, 52, 62);

        Assert.False(mesh.TryPlace(new Vector3(0, 0, -5), 1, Drivable, out var none));
        Assert.Equal(new Vector3(float.PositiveInfinity), none.Position);
    }

    [Fact]
    public void WhatCannotBeLeftAgainIsNoGround()
    {
        var block = ConvexShape.Box(new Vector3(10, 3, 10), new Vector3(10, 1.5f, 0));
        var mesh = NavigationBuilder.Build([Floor, block], [new Vector3(-20, 0, 0)]);
        Assert.True(mesh.TryPlace(new Vector3(10, 3, 0), 100, Drivable, out var place));
        Assert.Equal(0, place.Position.Y, 0.01f);
    }

    /// <summary>A deck 3 m high, and beyond a gap of 4 m another one; one of them may have a wall at its edge.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LinksAreProposedDownFromLedgesAndAcrossGaps(bool hasWall)
    {
        ConvexShape[] solids =
        [
            Floor,
            ConvexShape.Box(new Vector3(14, 3, 12), new Vector3(-9, 1.5f, 0)),
            ConvexShape.Box(new Vector3(14, 3, 12), new Vector3(9, 1.5f, 0)),
            .. hasWall ? [ConvexShape.Box(new Vector3(0.2f, 3, 12), new Vector3(-2, 4.5f, 0))] : (ConvexShape[])[],
        ];
        var level = new PhysicsWorld();
        level.Build(new StaticLevel([new RigidBody { Pose = RigidPose.Identity, Collider = new Collider { Shapes = [.. solids] } }]));
        Vector3[] vertices = [.. Rectangle(-14.6f, -3.4f, 3), .. Rectangle(3.4f, 14.6f, 3), .. Rectangle(-0.6f, 0.6f, 0)];
        int[] corners = [0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7, 8, 9, 10, 8, 10, 11];
        var links = new NavMeshLinksGenerator(new NavigationMesh(vertices, corners, new Area[6], []), level).Generate().ToArray();

        Assert.Equal(!hasWall, links.Any(link => link.Area == Area.Leap));
        Assert.Contains(links, link => link.Area == Area.Drop);
        Assert.All(links.Where(link => link.Area == Area.Drop), link =>
            Assert.Equal(3, link.TakeOff.Middle.Y - link.Landing.Middle.Y, 0.1f));

        static Vector3[] Rectangle(float left, float right, float height) =>
            [new(left, height, -4.6f), new(right, height, -4.6f), new(right, height, 4.6f), new(left, height, 4.6f)];
    }

    [Fact]
    public void AmongRandomBlocksWaysStayOnTheMesh()
    {
        for (var seed = 0; seed < 12; seed++)
        {
            var random = new Random(seed);
            var blocks = Enumerable.Range(0, 14).Select(_ => ConvexShape.Box(
                new Vector3(Next(1, 8), Next(0.2f, 4), Next(1, 8)),
                new Vector3(Next(-28, 28), 0, Next(-18, 18)),
                Quaternion.CreateFromYawPitchRoll(Next(0, 3), 0, 0)));
            var mesh = NavigationBuilder.Build([Floor, .. blocks], [.. Enumerable.Range(0, 9).Select(_ => Anywhere())]);
            for (var way = 0; way < 20; way++)
            {
                if (mesh.TryPlace(Anywhere(), 100, AreaMask.Ground, out var from)
                    && mesh.TryPlace(Anywhere(), 100, AreaMask.Ground, out var to)
                    && new NavigationPath() is var path
                    && new PathFinder(mesh).TryFind(from, to, AreaMask.Ground, path))
                {
                    AssertOnMesh(mesh, path, seed);
                }
            }

            float Next(float from, float to) => from + (random.NextSingle() * (to - from));

            Vector3 Anywhere() => new(Next(-28, 28), 0, Next(-18, 18));
        }
    }

    /// <summary>A ball rolls along, and whoever starts on the other side of the arena has the same way.</summary>
    [Fact]
    public void WaysOfALevelAreFreeAndFair()
    {
        using var runtime = new Runtime();
        using var world = new World("level");
        var level = LinkProposals.Load(runtime.Content, "coin-haul", world);
        var mesh = runtime.Content.Load<NavigationSurface>("levels/coin-haul/navigation").Now().Mesh;
        var ball = Collider.Sphere(new Vector3(0, 1.6f, 0), 1, new CollisionFilter(~0u, (uint)PhysicsCategories.Level));
        var (random, length, difference) = (new Random(1), 0f, 0f);
        for (var way = 0; way < 300; way++)
        {
            var (from, to) = (Anywhere(), Anywhere());
            var path = Find(mesh, from, to, 100);
            var ofOthers = Find(mesh, Opposite(from), Opposite(to), 100);
            length += path.Length;
            difference += MathF.Abs(path.Length - ofOthers.Length);
            for (var corner = 1; corner < path.Count; corner++)
            {
                var (start, end) = (path.Corners[corner - 1], path.Corners[corner]);
                Assert.False(
                    start.Way == Area.Ground && end.Way == Area.Ground && level.ColliderCast(ball, start.Position, end.Position, out _),
                    $"Something stands between {start} and {end}.");
            }
        }

        Assert.InRange(difference / length, 0, 0.01f);

        Vector3 Anywhere() => new((random.NextSingle() * 90) - 45, 0, (random.NextSingle() * 56) - 28);

        static Vector3 Opposite(Vector3 place) => new(-place.X, place.Y, -place.Z);
    }

    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    [InlineData("course")]
    public void SearchingALevelMakesNoGarbage(string level)
    {
        using var runtime = new Runtime();
        var mesh = runtime.Content.Load<NavigationSurface>($"levels/{level}/navigation").Now().Mesh;
        var (finder, path) = (new PathFinder(mesh), new NavigationPath());
        Search();
        Assert.Equal(0, Allocations.Of(Search));

        void Search()
        {
            for (var number = 0; number < 200; number++)
            {
                var place = new Vector3((number * 37 % 90) - 45, 0, (number * 23 % 56) - 28);
                mesh.TryPlace(place, 100, Drivable, out var from);
                mesh.TryPlace(-place, 100, Drivable, out var to);
                finder.TryFind(from, to, Drivable, path);
            }
        }
    }

    private static NavigationPath Find(NavigationMesh mesh, Vector3 from, Vector3 to, float within = 1)
    {
        var path = new NavigationPath();
        Assert.True(mesh.TryPlace(from, within, Drivable, out var start));
        Assert.True(mesh.TryPlace(to, within, Drivable, out var end));
        Assert.True(new PathFinder(mesh).TryFind(start, end, Drivable, path));
        Assert.False(path.IsPartial);
        return path;
    }

    private static void AssertOnMesh(NavigationMesh mesh, NavigationPath path, int seed)
    {
        for (var corner = 1; corner < path.Count; corner++)
        {
            var (from, to) = (path.Corners[corner - 1].Position, path.Corners[corner].Position);
            for (var share = 0.05f; share < 1; share += 0.1f)
            {
                var place = Vector3.Lerp(from, to, share);
                Assert.True(mesh.TryPlace(place, 0.5f, AreaMask.Ground, out _), $"seed {seed}: {place} between {from} and {to}");
            }
        }
    }
}
