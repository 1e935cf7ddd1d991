using System.Numerics;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

/// <summary>A body that goes on as it did costs next to nothing, and however it goes on, the client learns the same numbers.</summary>
public class ForetoldMotionTests
{
    private const int Steps = 10_000;

    [Theory]
    [InlineData(0, 0, 0, 5)]
    [InlineData(3000, 2500, 0, 7)]
    [InlineData(3000, 2500, -1000, 7)]
    [InlineData(int.MaxValue, int.MinValue, int.MinValue, 200)]
    public void WhereABodyIsFollowsFromHowItMoved(int speed, int spin, int center, int mostBytes)
    {
        var basis = default(HcNetBasis<BodySnapshot>);
        basis.Newest = BodyAfter(0, speed, spin, center) with { Tick = 96 };
        basis.Foretold = basis.Newest;
        var body = BodyAfter(4 / 30.0, speed, spin, center) with { Tick = 100 };

        var writer = new AdaptiveWriter(new byte[200]);
        HcNetSnapshotCodec.Serialize(body, basis, ref writer);
        Assert.InRange(writer.Finish().Length, 1, mostBytes);

        var reader = new AdaptiveReader(writer.Finish());
        Assert.Equal(body, HcNetSnapshotCodec.Deserialize(100, basis, ref reader));
    }

    /// <summary>A body that began to move 2 m off and half turned about. Its centre of mass may lie behind or before it.</summary>
    private static BodySnapshot BodyAfter(double seconds, int speed, int spin, int center)
    {
        var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)(1 + (spin * 0.001 * seconds)));
        var swing = Vector3.Transform(new Vector3(0, 0, center * 0.001f), rotation);
        return new BodySnapshot
        {
            Center = new Triple(0, 0, center),
            Speed = new Triple(speed, 0, 0),
            Spin = new Triple(0, spin, 0),
            Rotation = new Turn(0, (int)(rotation.Y * Steps), 0, (int)(rotation.W * Steps)),
            Place = new Triple((int)((2 + (speed * 0.001 * seconds) - swing.X) * Steps), 0, (int)(-swing.Z * Steps)),
        };
    }

    private record struct BodySnapshot : IHcNetEntitySnapshotData
    {
        public uint tick;
        public Triple Center;
        public Triple Speed;
        public Triple Spin;

        [TurnedBy(nameof(Spin))]
        public Turn Rotation;

        [MovedBy(nameof(Speed), nameof(Rotation), finer: 10, Center = nameof(Center))]
        public Triple Place;

        public uint Tick { readonly get => tick; set => tick = value; }
    }

    private record struct Turn(int X, int Y, int Z, int W);

    private record struct Triple(int X, int Y, int Z);
}
