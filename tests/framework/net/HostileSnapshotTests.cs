/*
 * Feeds hand-made bytes straight into a snapshot deserializer in a bare client world, with no
 * transport between. Head and Record build the pieces of a message, and Receive lays them into the
 * connection's buffer and has the deserializer read them. The tests then look at the tick that
 * ReceiveSnapshot returns and at the acknowledged tick on the connection, which they expect at 0
 * after a message that could not be taken. World, deserializer and connection last for a whole
 * test, so a message meets what the ones before it left behind.
 */
using System.Runtime.InteropServices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

/// <summary>The server is a stranger too: whatever it sends, the client lives on.</summary>
public sealed class HostileSnapshotTests
{
    private readonly World world = new("Client");
    private readonly HcNetEntityDeserializer deserializer = new([new MotionKind<Cart>(), new MotionKind<Stone>()]);
    private readonly Entity connection;

    public HostileSnapshotTests()
    {
        deserializer.Initialize(world);
        connection = HcNetConnectionComponent.CreateEntity(world.Entities, default);
        // Not 0, so that a 0 read later is a reset and not an untouched default, and below the 7
        // that a good message brings.
        world.Entities.Write<HcNetSnapshotAckComponent>(connection).ClientLastReceivedSnapshotTick = 6;
    }

    private uint AcknowledgedTick => world.Entities.Read<HcNetSnapshotAckComponent>(connection).ClientLastReceivedSnapshotTick;

    [Fact]
    public void NoiseIsReadToItsEndAndTooManyEntitiesEndTheConnectionWithAWord()
    {
        var log = new List<LogEntry>();
        EngineLog.WrittenOnThisThread += log.Add;
        var random = new Random(5);
        for (var round = 0; round < 20_000; round++)
        {
            // A readable beginning, so that some of it gets as far as the records.
            var records = new AdaptiveWriter(new byte[100]);
            records.WriteMark(Topic.Neighbours, true);
            // The number changes with the round, so records that happen to be readable name ever
            // more entities, until the limit that the last assertion looks for is passed.
            records.Write(Topic.Numbers, -round);
            records.Write(Topic.Baselines, 0);
            records.Write(Topic.Kinds, random.Next(3));
            var noise = new byte[random.Next(100)];
            random.NextBytes(noise);
            Receive([.. Head((uint)round, (uint)random.Next(2), (uint)random.Next(9)), .. records.Finish(), .. noise]);
            // Receive appends to this buffer, so bytes left over from one round would become the
            // beginning of the next message.
            Assert.Equal(0, world.Entities.Buffer<HcNetInSnapshotBufferElement>(connection).Count);
        }

        EngineLog.WrittenOnThisThread -= log.Add;
        Assert.True(world.Entities.Has<HcNetRequestDisconnectComponent>(connection));
        Assert.Contains("more than 256 things", Assert.Single(log).Message, StringComparison.Ordinal);
    }

    /// <summary>A zero costs a fraction of a bit, so a short message can name many entities.</summary>
    [Fact]
    public void WhatUnfoldsWithoutEndIsNotFollowed()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        // Head keeps one byte of the count, so uint.MaxValue arrives as 255, the most that the
        // field can claim.
        Receive([.. Head(7, 0, uint.MaxValue), .. new byte[1000]]);

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10 << 20);
        Assert.Equal(0u, AcknowledgedTick);
    }

    [Fact]
    public void WhatEndsTooEarlyIsNotAcknowledged()
    {
        // The same head with its last byte is accepted as tick 7 in the next test, so only the cut
        // can be the reason for the 0.
        Receive(Head(7, 0, 0)[..^1]);
        Assert.Equal(0u, AcknowledgedTick);
    }

    /// <summary>Behind the last tick the count begins anew, and the client would compute for ever.</summary>
    [Fact]
    public void ATickThatNoMatchReachesIsNone()
    {
        Assert.Equal(0u, Receive(Head(uint.MaxValue - 1, 0, 0)));
        // A refused tick must not stick: the same connection takes an ordinary one right
        // afterwards.
        Assert.Equal(7u, Receive(Head(7, 0, 0)));
    }

    /// <summary>Else histories of things that the client never had would pile up, and nothing built on them could be read.</summary>
    [Fact]
    public void WhatIsGoneIsForgottenEvenIfItWasNeverHere()
    {
        var baselines = default(HcNetBaselines);
        Receive([.. Head(7, 0, 1), .. Record(baselines)]);
        Assert.Equal(7u, AcknowledgedTick);

        // A baseline is given as a distance back from the message's own tick: 8 - 1 = 7, the
        // record received just before.
        baselines.Add(1);
        Receive([.. Head(8, 0, 1), .. Record(baselines)]);
        Assert.Equal(8u, AcknowledgedTick);

        var despawn = new AdaptiveWriter(new byte[100]);
        despawn.Write(Topic.Numbers, 5);
        Receive([.. Head(9, 1, 0), .. despawn.Finish()]);
        Assert.Equal(9u, AcknowledgedTick);
        baselines = default;
        baselines.Add(2);
        // Here the baseline is 10 - 2 = 8, a record that was readable until tick 9 despawned
        // number 5. The tick is still returned, but the acknowledgement drops to 0.
        Assert.Equal(10u, Receive([.. Head(10, 0, 1), .. Record(baselines)]));
        Assert.Equal(0u, AcknowledgedTick);
    }

    private static byte[] Record(HcNetBaselines baselines)
    {
        var record = new AdaptiveWriter(new byte[100]);
        new HcNetRecordHead(NetEntId: 5, baselines).Write(ref record, default);
        // Only a record without baselines names its kind. One that builds on an earlier record
        // must leave it out, or what follows would be read from the wrong place.
        if (baselines.Count == 0)
        {
            record.Write(Topic.Kinds, 0);
        }

        HcNetSnapshotCodec.Serialize(new MotionSnapshot { Position = 3 }, default, ref record);
        return record.Finish().ToArray();
    }

    private uint Receive(byte[] message)
    {
        world.Entities.Buffer<HcNetInSnapshotBufferElement>(connection)
            .AddRange(MemoryMarshal.Cast<byte, HcNetInSnapshotBufferElement>(message.AsSpan()));
        return deserializer.ReceiveSnapshot(connection, [], [], previousReceivedTick: 0);
    }

    private static byte[] Head(uint tick, uint despawns, uint entities)
    {
        var head = new BitWriter(new byte[20]);
        head.WritePackedUInt(tick);
        head.WriteUShort(0);
        // The casts keep the low eight bits, so counts above 255 don't arrive as given.
        head.WriteByte((byte)despawns);
        head.WriteByte((byte)entities);
        return head.Finish().ToArray();
    }
}
