/*
 * Pins down the numbers with which snapshots are chosen, sent, acknowledged and timed. Each test
 * starts from an empty or default object and feeds it ticks or times by hand, so no connection is
 * needed. The steps within a test build on each other: a later expectation depends on the calls
 * before it, and their order matters. Several tests also go to the edge of a mask, a buffer or a
 * range of numbers, where old entries fall out or a limit takes hold.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>The arithmetic behind snapshots. Server and clients must agree on all of it.</summary>
public class SnapshotBookkeepingTests
{
    /// <summary>
    /// The arguments are the wanted tick, three known ticks from new to old, and their values. 0,
    /// 10, 20 at steps of two ticks goes on to 30, and 0, -10, -20 reaches -25 after one tick. 10,
    /// 10, 20 is no steady change, so the newest value 20 stays. A half step is cut towards zero:
    /// 1, 0, -1 remains -1. Two equal ticks give no slope to go by, and differences that overflow
    /// an int also leave the newest value.
    /// </summary>
    [Theory]
    [InlineData(100, 98, 96, 94, 20, 10, 0, 30)]
    [InlineData(100, 98, 96, 94, 20, 10, 10, 20)]
    [InlineData(99, 98, 96, 94, -20, -10, 0, -25)]
    [InlineData(99, 98, 96, 94, -1, 0, 1, -1)]
    [InlineData(100, 99, 97, 90, 8, 4, 0, 10)]
    [InlineData(50, 49, 49, 48, 8, 4, 0, 8)]
    [InlineData(100, 98, 96, 94, int.MinValue, int.MaxValue, 7, int.MinValue)]
    public void NumbersGoOnAsTheyDidIfThatExplainsThem(
        uint tick, uint tick0, uint tick1, uint tick2, int value0, int value1, int value2, int foretold) =>
        Assert.Equal(foretold, new HcNetDeltaPredictor(tick, tick0, tick1, tick2).PredictInt(value0, value1, value2));

    [Fact]
    public void TheRoundTripIsSmoothedAndOldNewsIsNone()
    {
        var ack = default(HcNetSnapshotAckComponent);
        // An echoed time of 0 means that there is nothing to measure yet, so the estimate stays 0.
        ack.UpdateRemoteTime(1000, 0, 5000);
        Assert.Equal((1000u, 5000u, 0f), (ack.LastReceivedRemoteTime, ack.LastReceiveTimestamp, ack.EstimatedRtt));
        ack.UpdateRemoteTime(1001, 5020, 5100);
        // The first sample, 5100 - 5020 = 80, is taken whole.
        Assert.Equal((80f, 0f), (ack.EstimatedRtt, ack.DeviationRtt));
        ack.UpdateRemoteTime(1002, 5080, 5200);
        // The sample is 120. The estimate moves an eighth of the way, 80 + 40 / 8 = 85, and the
        // deviation a quarter of the way from 0 to 120 - 85 = 35, which is 8.75.
        Assert.Equal((85f, 8.75f), (ack.EstimatedRtt, ack.DeviationRtt));
        // The remote time is no newer than the last, so the whole message is ignored.
        ack.UpdateRemoteTime(1002, 1, 9999);
        Assert.Equal(5200u, ack.LastReceiveTimestamp);

        // Remote times are compared across the wrap of uint: 3 comes after uint.MaxValue - 1.
        ack.LastReceivedRemoteTime = uint.MaxValue - 1;
        ack.UpdateRemoteTime(3, 0, 6000);
        Assert.Equal(3u, ack.LastReceivedRemoteTime);
    }

    [Fact]
    public void AClientRemembersItsLastEightTicks()
    {
        var ack = default(HcNetSnapshotAckComponent);
        foreach (var tick in new uint[] { 100, 101, 103 })
        {
            ack.UpdateClientSnapshotAck(tick);
        }

        // The lowest bit is the newest tick, 103; the next ones are 102, which is missing, then
        // 101 and 100.
        Assert.Equal("00001101", ack.ClientSnapshotAckMask.ToString());
        Assert.True(ack.HasClientReceivedSnapshot(101) && !ack.HasClientReceivedSnapshot(102) && !ack.HasClientReceivedSnapshot(104));
        // 112 is nine ticks after 103, so all that the eight bits held is shifted out.
        ack.UpdateClientSnapshotAck(112);
        Assert.Equal(1, ack.GetClientSnapshotAckCount());
        ack.InvalidateClientSnapshotAck();
        ack.UpdateClientSnapshotAck(200);
        Assert.Equal("00000001", ack.ClientSnapshotAckMask.ToString());
    }

    [Fact]
    public void InputsThatCameEarlyStayAcknowledged()
    {
        var ack = new HcNetSnapshotAckComponent { ServerLastSentSnapshotTick = 100 };
        foreach (var tick in new uint[] { 100, 101, 116, 117 })
        {
            ack.UpdateServerInputAck(101, tick);
        }

        // Here the lowest bit is tick 101 and each higher bit one tick later, so 116 is the last
        // that fits. 100 is past and 117 is too far ahead; neither leaves a mark.
        Assert.Equal("1000000000000001", ack.ServerInputAckMask.ToString());
        ack.ResetCurrentServerInputAck();
        // The earlier mask began at tick 100, one tick before. Its bit 3 is tick 103 and becomes
        // bit 2; its bit 0 is tick 100 and drops out.
        ack.ApplyPreviousServerInputMask(new HcNetBitFlags<ushort>(0b1001), 101);
        Assert.Equal("0000000000000100", ack.ServerInputAckMask.ToString());
    }

    [Fact]
    public void RecordsAreBuiltOnWhatTheClientWasSentAndHasReceived()
    {
        var histories = new HcNetEntitySnapshotCollection<MotionSnapshot>(1);
        var history = histories.GetOrAddSnapshotBuffer(7, out _);
        var sent = default(HcNetEntityPriorityUpdateState);
        var ack = default(HcNetSnapshotAckComponent);
        for (var tick = 90u; tick <= 101; tick++)
        {
            history.AddSnapshotData(new MotionSnapshot { Tick = tick, Position = (int)tick * 10 });
            // 97 is received but not sent for this entity, while 99 and 101 are sent but not
            // received. None of the three may serve as a baseline.
            if (tick != 97)
            {
                sent.RecordSend(tick);
            }

            if (tick is not (99 or 101))
            {
                ack.UpdateClientSnapshotAck(tick);
            }
        }

        var baselines = ack.GetBaselineTicksForEntity(sent, 102);
        // Baselines are told as distances back from tick 102: ticks 100, 98 and 96.
        Assert.Equal((2, 4, 6), (baselines[0], baselines[1], baselines[2]));
        Assert.True(baselines.TryGetBasis(history, 102, out var basis));
        // Positions 960, 980 and 1000 lie two ticks apart, so two ticks further on 1020 is
        // foretold.
        Assert.Equal((1000, 1020), (basis.Newest.Position, basis.Foretold.Position));
        // The newest tick that both sides share is now 16 ticks back, which is too old to build
        // on.
        Assert.Equal(0, ack.GetBaselineTicksForEntity(sent, 116).Count);
    }

    [Fact]
    public void AHistoryKeepsTheNewestTicks()
    {
        var histories = new HcNetEntitySnapshotCollection<MotionSnapshot>(1);
        var history = histories.GetOrAddSnapshotBuffer(1, out _);
        for (var tick = 1u; tick <= 43; tick++)
        {
            history.AddSnapshotData(new MotionSnapshot { Tick = tick });
        }

        // The 43rd snapshot pushes out the first, so ticks 2 to 43 remain.
        Assert.Equal(42, history.Length);
        Assert.False(history.HasSnapshotAtTick(1));
        // A tick that is not there gives the newest one before it: 50 finds 43, but 1 finds
        // nothing, as the oldest kept is 2.
        Assert.True(history.GetSnapshotAtTickOrLatest(50, out var latest) && latest.Tick == 43);
        Assert.False(history.GetSnapshotAtTickOrLatest(1, out _));
        history.RemoveAllSnapshotsWithTicksHigherThan(5);
        // Ticks 2, 3, 4 and 5 are left.
        Assert.Equal(4, history.Length);
    }

    [Fact]
    public void HistoriesGrowAndFreedPlacesAreUsedAgainEmptyAndInOrder()
    {
        // Room for one at first, so adding nine makes the collection grow; the indexes given out
        // before must stay valid.
        var histories = new HcNetEntitySnapshotCollection<MotionSnapshot>(1);
        for (var id = 1; id <= 9; id++)
        {
            histories.GetOrAddSnapshotBuffer(id, out var index).AddSnapshotData(new MotionSnapshot { Tick = 1 });
            histories.SetLatestReceivedTick(index, 5);
            Assert.Equal(id - 1, index);
        }

        Assert.True(histories.RemoveNetworkEntity(4) && histories.RemoveNetworkEntity(2) && !histories.RemoveNetworkEntity(2));
        // Ids 4 and 2 had places 3 and 1. The place freed first is used first, and only then a new
        // one is added.
        Assert.Equal((3, 1, 9), (histories.AddNetworkEntity(10), histories.AddNetworkEntity(11), histories.AddNetworkEntity(12)));
        // Place 3 held a snapshot and the received tick 5 before. Its new owner must see neither.
        Assert.Equal((0, 0u), (histories.GetBuffer(3).Length, histories.GetLatestReceivedTick(3)));
    }

    [Fact]
    public void WhatWaitsLongestIsMostUrgent()
    {
        var sent = new HcNetEntityPriorityUpdateState { relevance = 1, lastSentTick = 97 };
        // Three ticks of 1/60 s are 0.05 s, or 1.515 send intervals of 0.033 s. That is multiplied
        // by the relevance and added to it: 1 + 1.515.
        Assert.Equal(2.515f, sent.CalculatePriority(100, 0.033f, 1 / 60f), 0.001f);
        sent.relevance = 0.05f;
        // The waiting is multiplied by at least 0.1, also when the relevance is lower, so that
        // unimportant things get their turn as well.
        Assert.Equal(0.05f + (0.1f * 3 / 60 / 0.033f), sent.CalculatePriority(100, 0.033f, 1 / 60f), 0.001f);
    }

    /// <summary>
    /// Relevance falls evenly with the square of the distance between 10 and 50. 36.05551 squared
    /// is 1300, and (2500 - 1300) / (2500 - 100) = 0.5.
    /// </summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(60, 0)]
    [InlineData(36.05551f, 0.5f)]
    public void WhatIsFarAwayMattersLess(float distance, float relevance)
    {
        var world = new World("Server");
        var entity = world.Entities.Create();
        world.Entities.Add(entity, new HcNetEntity(3));
        // The observer stands at 100 on the same axis, so only the last coordinate counts as
        // distance.
        world.Entities.Add(entity, new Translation { Value = new Vector3(100, 0, distance) });
        var client = new HcNetEntityPriorityUpdateBuffer(1);
        var element = client.GetOrCreateElementIndexForEntity(3, entity);
        new FromHundred(world).Calculate(1, client);
        Assert.Equal(relevance, client[element].relevance, 0.001f);
    }

    [Fact]
    public void AClientIsToldOfADespawnUntilItHasReadOfIt()
    {
        var buffer = new HcNetEntityPriorityUpdateBuffer(4);
        foreach (var id in new[] { 1, 2, 3 })
        {
            var element = buffer.GetOrCreateElementIndexForEntity(id, new Entity(id, 1));
            if (id != 2)
            {
                buffer[element].RecordSend(10);
            }

            buffer.RemoveEntityEntry(id);
        }

        // Entity 2 was not sent to this client, so there is nothing to take back from it.
        Assert.True(buffer.Despawns.Contains(1) && !buffer.Despawns.Contains(2) && buffer.Despawns.Contains(3));
        buffer.Despawns.RecordSend(1, tick: 20);
        buffer.Despawns.Confirm(20);
        // Confirming tick 20 settles only the despawn sent in that tick; 3 has not been sent yet
        // and stays.
        Assert.True(!buffer.Despawns.Contains(1) && buffer.Despawns.Contains(3));
        // A send noted for an id that is already settled must not bring it back, so the one left
        // is 3.
        buffer.Despawns.RecordSend(1, tick: 21);
        buffer.Despawns.Confirm(20);
        Assert.Equal(1, buffer.Despawns.Count);
    }

    [Fact]
    public void NumbersOfPlayersAreUsedAgainAndThereAre255()
    {
        var ids = new HcNetNetworkIds();
        Assert.Equal((1, 2, 3), (ids.Take(), ids.Take(), ids.Take()));
        ids.GiveBack(3);
        ids.GiveBack(1);
        // 1 is free and given as desired. 9 has not been given out before, so the returned 3 goes
        // first. Peek names 4 without taking it, which is why Take gives 4 as well.
        Assert.Equal((1, 3, 4, 4), (ids.Take(desired: 1), ids.Take(desired: 9), ids.Peek(7), ids.Take()));
        for (var id = 5; id <= 255; id++)
        {
            Assert.Equal(id, ids.Take());
        }

        // With all 255 numbers taken the answer is -1, until one is given back.
        Assert.Equal(-1, ids.Take());
        ids.GiveBack(77);
        Assert.Equal(77, ids.Take());
    }

    /// <summary>After a pause the messages that have waited don't all come in the same frame.</summary>
    [Fact]
    public void WhoHasPausedTakesWhatHasWaitedAndNoTickFromTheFuture()
    {
        var furthest = default(HcNetFurthestTick);
        for (var tick = 0u; tick < 1000; tick++)
        {
            // One tick of time passes for each message: the next tick is believable, one a hundred
            // ticks ahead is not.
            furthest.Pass(1);
            Assert.True(furthest.CanBe(tick + 1, tick) && !furthest.CanBe(tick + 100, tick));
            furthest.NoteNewTick();
        }

        furthest.Pass(300);
        // The 300 ticks that passed must outlast several messages. After three small steps the
        // leap from 1010 to 1300 is still allowed, while 2000 lies beyond any time that has
        // passed.
        foreach (var (tick, latest) in ((uint, uint)[])[(1001, 1000), (1002, 1001), (1010, 1002), (1300, 1010)])
        {
            Assert.True(furthest.CanBe(tick, latest), $"{tick}");
            Assert.False(furthest.CanBe(2000, latest));
            furthest.NoteNewTick();
        }
    }

    [Fact]
    public void TheLeadGrowsFastWhileInputsComeTooLate()
    {
        var ahead = default(HcNetTicksAhead);
        ahead.Update(1, roundTripTicks: 0);
        Assert.Equal(1u, ahead.GetRequired(0));
        ahead.ReadInputAck(new HcNetBitFlags<ushort>(0b1011), 104, previousTick: 100);
        // Four ticks lie between 100 and 104, and one of the four lowest bits is 0.
        Assert.Equal(1, ahead.TotalInputsMissed);
        ahead.Update(5, roundTripTicks: 0);
        Assert.Equal(1u, ahead.GetRequired(1));

        ahead.ReadInputAck(new HcNetBitFlags<ushort>(0b1101), 105, previousTick: 104);
        ahead.Update(2.5f, roundTripTicks: 0);
        // The second mask raises the lead from 1 to 4. The argument is a lower bound, so 20 stays
        // 20.
        Assert.Equal((4u, 20u), (ahead.GetRequired(1), ahead.GetRequired(20)));
        ahead.Update(100, roundTripTicks: 0);
        // However long the inputs are late, the lead stops at 12.
        Assert.Equal(12u, ahead.GetRequired(1));
        ahead.ReadInputAck(new HcNetBitFlags<ushort>(ushort.MaxValue), 106, previousTick: 105);
        ahead.Update(4, roundTripTicks: 0);
        // With every input in time the lead shrinks slowly, here by one in 4.
        Assert.Equal(11u, ahead.GetRequired(1));
    }

    /// <summary>The first measurement may be far too long: whoever reads it has just loaded a level.</summary>
    [Fact]
    public void TheLeadBeginsWithWhatTheRoundTripAsksFor()
    {
        var ahead = default(HcNetTicksAhead);
        ahead.Update(0.5f, roundTripTicks: 30);
        // A round trip of 30 ticks would ask for more, but the limit of 12 holds from the start.
        Assert.Equal(12u, ahead.GetRequired(1));
        ahead.Update(0.5f, roundTripTicks: 3.6f);
        // Early on the lead follows the newest measurement down as well: 3.6 ticks ask for 5.
        Assert.Equal(5u, ahead.GetRequired(1));
        ahead.Update(0, roundTripTicks: 30);
        ahead.Update(4, roundTripTicks: 30);
        // The beginning is over, so the round trip of 30 no longer counts and the lead only
        // shrinks by one, from 5 to 4.
        Assert.Equal(4u, ahead.GetRequired(1));
    }

    /// <summary>
    /// Tick 100 and the required 3 make 103. Up to two ticks beyond that the clock runs at full
    /// speed, and it goes back to 1 in one step. From 106 it slows by the unscaled frame time times
    /// the factor: 0.25 * 0.2 = 0.05 at scale 1, and 0.25 / 0.8 * 0.2 = 0.0625 at scale 0.8. In the
    /// last case the lower limit of 0.5 takes hold.
    /// </summary>
    [Theory]
    [InlineData(104, 1, 1)]
    [InlineData(105, 0.8f, 1)]
    [InlineData(106, 1, 0.95f)]
    [InlineData(106, 0.8f, 0.7375f)]
    [InlineData(112, 0.52f, 0.5f)]
    public void AClientThatIsTooFarAheadSlowsItsClockDown(uint target, float timeScale, float nextTimeScale)
    {
        var time = new HcNetClientTime { targetPredictionTick = target - 1 };
        time.GoBackTo(100, requiredTicksAhead: 3);
        // Sets the target of the case again, in case GoBackTo has left it lower.
        time.targetPredictionTick = Math.Max(target, time.targetPredictionTick);
        Assert.Equal(nextTimeScale, time.GetClientTimeScale(new HcTime { timeScale = timeScale }, frameDeltaTime: 0.25f, timeDilationFactor: 0.2f), 0.0001f);
    }

    private sealed class FromHundred(World world) : HcNetDistanceRelevanceCalculator(world)
    {
        protected override float MinDistance => 10;

        protected override float MaxDistance => 50;

        protected override Vector3 GetClientObserverPosition(int playerId) => new(100, 0, 0);
    }
}
