using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Clankers.Workshop;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Workshop;

/// <summary>The ways of the real levels, against what was found without the search.</summary>
public sealed class LevelWaysTests : IDisposable
{
    private const AreaMask Drivable = AreaMask.Ground | AreaMask.Costly;

    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    /// <summary>The shortest way there is bends only where walls stick out. Ways keep some room there and go round costly ground, so they are a little longer.</summary>
    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    [InlineData("course")]
    public void WaysAreHardlyLongerThanTheShortest(string level)
    {
        var mesh = MeshOf(level);
        var (shortest, finder, path) = (new ShortestWays(mesh, Drivable), new PathFinder(mesh), new NavigationPath());
        var (random, sum, count) = (new Random(1), 0f, 0);
        for (var way = 0; way < 150; way++)
        {
            var (from, to) = (Anywhere(), Anywhere());
            if (finder.TryFind(from, to, Drivable, path) && !path.IsPartial && path.Length > 5)
            {
                var ratio = path.Length / shortest.Between(from, to);
                Assert.InRange(ratio, 0.98f, 1.4f);
                (sum, count) = (sum + ratio, count + 1);
            }
        }

        Assert.InRange(count, 100, 150);
        Assert.InRange(sum / count, 1, 1.05f);

        MeshPoint Anywhere()
        {
            Assert.True(mesh.TryPlace(new Vector3((random.NextSingle() * 90) - 45, 0, (random.NextSingle() * 56) - 28), 100, Drivable, out var place));
            return place;
        }
    }

    /// <summary>A ball flies as the heaviest vehicle jumps, at some speed that it reaches and from some place before the link.</summary>
    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    [InlineData("course")]
    public void TheWeakestJumpClearsEveryHopAndLeap(string level)
    {
        using var world = new World(level);
        var physics = LinkProposals.Load(runtime.Content, level, world);
        var ball = Collider.Sphere(new Vector3(0, 0.35f, 0), 0.3f, new CollisionFilter(~0u, (uint)(PhysicsCategories.Level | PhysicsCategories.Barrier)));
        foreach (var link in MeshOf(level).Links.ToArray().Where(link => link.Area is Area.Hop or Area.Leap))
        {
            var jumps = from speed in (float[])[8, 12, 16, 20]
                        from runUp in Enumerable.Range(-2, 14)
                        select (speed, runUp / 2f);
            Assert.True(jumps.Any(jump => Clears(link, jump.speed, jump.Item2)), $"{link.Area} from {link.TakeOff.Middle} to {link.Landing.Middle}");
        }

        bool Clears(Link link, float speed, float runUp)
        {
            const float Rise = 5.42f;   // 1.5 m high
            var (from, to) = (link.TakeOff.Middle, link.Landing.Middle);
            var distance = Vector2.Distance(new Vector2(from.X, from.Z), new Vector2(to.X, to.Z));
            var way = (to - from) with { Y = 0 } / distance;
            var place = from - (way * runUp);
            for (var time = 0.02f; ; time += 0.02f)
            {
                var along = (speed * time) - runUp;
                var next = from + (way * along);
                next.Y = from.Y + (Rise * time) - (9.81f / 2 * time * time);
                if (along > distance - 1)
                {
                    return next.Y >= to.Y - 0.05f;
                }

                if (physics.ColliderCast(ball, place, next, out _))
                {
                    return false;
                }

                place = next;
            }
        }
    }

    private NavigationMesh MeshOf(string level) => runtime.Content.Load<NavigationSurface>($"levels/{level}/navigation").Now().Mesh;

    /// <summary>All corners that stick out of walls, and which of them see each other.</summary>
    private sealed class ShortestWays
    {
        private readonly NavigationMesh mesh;
        private readonly AreaMask mask;
        private readonly List<MeshPoint> places = [];
        private readonly List<(int Place, float Distance)>[] seen;

        public ShortestWays(NavigationMesh mesh, AreaMask mask)
        {
            (this.mesh, this.mask) = (mesh, mask);
            var border = Enumerable.Range(0, mesh.Corners.Length).Where(IsBorder).ToDictionary(corner => mesh.Corners[corner]);
            foreach (var corner in border.Values)
            {
                if (border.TryGetValue(mesh.Corners[NavigationMesh.After(corner)], out var following))
                {
                    AddIfItSticksOut(mesh.CornerAt(corner), mesh.CornerAt(following), mesh.CornerAt(NavigationMesh.After(following)));
                }
            }

            seen = [.. places.Select(place => Sights(place).ToList())];
        }

        public float Between(MeshPoint from, MeshPoint to)
        {
            var best = Sight(from, to);
            var ends = Sights(to).ToDictionary(sight => sight.Place, sight => sight.Distance);
            var lengths = Enumerable.Repeat(float.PositiveInfinity, places.Count).ToArray();
            var open = new PriorityQueue<int, float>();
            Reach(Sights(from), 0);
            while (open.TryDequeue(out var place, out var length) && length < best)
            {
                if (length == lengths[place])
                {
                    best = MathF.Min(best, length + ends.GetValueOrDefault(place, float.PositiveInfinity));
                    Reach(seen[place], length);
                }
            }

            return best;

            void Reach(IEnumerable<(int Place, float Distance)> sights, float before)
            {
                foreach (var (place, distance) in sights)
                {
                    if (before + distance < lengths[place])
                    {
                        lengths[place] = before + distance;
                        open.Enqueue(place, lengths[place]);
                    }
                }
            }
        }

        private bool IsBorder(int corner) =>
            mask.Allows(mesh.Areas[corner / 3]) && (mesh.Neighbours[corner] is var next && (next < 0 || !mask.Allows(mesh.Areas[next])));

        private void AddIfItSticksOut(Vector3 before, Vector3 corner, Vector3 after)
        {
            var inwards = Vector3.Normalize(Vector3.Normalize(corner - before) + Vector3.Normalize(corner - after));
            if (NavigationMesh.Side(before, corner, after) < 0 && mesh.TryPlace(corner + (inwards * 0.01f), 0.1f, mask, out var place))
            {
                places.Add(place);
            }
        }

        private IEnumerable<(int Place, float Distance)> Sights(MeshPoint from)
        {
            for (var place = 0; place < places.Count; place++)
            {
                if (Sight(from, places[place]) is < float.PositiveInfinity and var distance)
                {
                    yield return (place, distance);
                }
            }
        }

        private float Sight(MeshPoint from, MeshPoint to) =>
            Vector3.DistanceSquared(mesh.Walk(from, to.Position, mask).Position, to.Position) < 1e-3f
                ? Vector3.Distance(from.Position, to.Position)
                : float.PositiveInfinity;
    }
}
