/*
 * Plays whole matches between a server session and client sessions in one process, with the
 * helpers of CartMatch. A test starts the server, lets clients join, and moves all of them on with
 * RunFrames or RunUntil; then it compares what the sides were told and what their worlds contain.
 * Settings such as packet loss and snapshot size are made before StartServer. Since news needs
 * frames to travel, a test waits for a condition or lets some frames pass before it looks at the
 * other side.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Net;

/// <summary>
/// RunFrames goes by 60 frames a second unless told otherwise, and a step takes 1/30 of a second.
/// So two frames make about one step, and 90 frames make 45.
/// </summary>
public sealed class NetworkedMatchTests : CartMatch
{
    [Fact]
    public void PlayersMeetAndPart()
    {
        StartServer();
        var first = Join(word: 7);
        // The second player joins only when the first one plays, which settles who gets number 1
        // and who gets 2.
        RunUntil(() => first.Plays);
        var second = Join(word: 8);
        RunUntil(() => second.Plays);
        second.Session.Dispose();
        RunUntil(() => first.State.Told.Count == 3);

        Assert.Equal(["I am 1, 42", "2 is 8", "2 left"], first.State.Told);
        Assert.Equal(["I am 2, 42", "1 is 7"], second.State.Told);
        Assert.Equal(["listening", "1 came", "2 came", "2 left"], Server.Told);
        Assert.DoesNotContain(Log, entry => entry.Exception is not null);
    }

    [Fact]
    public void AMachineTakesTheSeatOfAPlayerWhoLeavesAndGivesItBack()
    {
        StartServer();
        Server.ReplacesPlayers = true;
        var watcher = Join(word: 7);
        RunUntil(() => watcher.Plays);
        var leaver = Join(word: 8);
        RunUntil(() => leaver.Plays);
        leaver.Session.Dispose();
        // The fourth word is "2 is 99": the machine has taken seat 2. The latecomer must join
        // after that, which is why he becomes 3 and not 2.
        RunUntil(() => watcher.State.Told.Count == 4);
        var latecomer = Join(word: 9);
        RunUntil(() => latecomer.Plays);

        // Only a machine can be sent away like that.
        Server.UnregisterAndDestroyLocalPlayer(1);
        Server.UnregisterAndDestroyLocalPlayer(2);
        RunUntil(() => latecomer.State.Told.Count == 4);

        // The call for player 1 leaves no trace in either list, while the one for the machine is
        // heard by both clients as a second "2 left".
        Assert.Equal(["I am 1, 42", "2 is 8", "2 left", "2 is 99", "3 is 9", "2 left"], watcher.State.Told);
        Assert.Equal(["I am 3, 42", "1 is 7", "2 is 99", "2 left"], latecomer.State.Told);
        Assert.Equal([1, 3], Server.Server!.GetAllNetworkIds());
        Assert.Equal(2, ServerSession.Players.Count);
    }

    [Fact]
    public void OnABadLineAPlayerDrivesAsIfAloneAndEverybodySeesTheSame()
    {
        (Configuration.UseSimulator, Configuration.SimulatorPacketDropPercentage) = (true, 5);
        StartServer();
        // The lambda below captures this variable, so assigning to it is how the test presses a
        // key.
        var push = 0f;
        var driver = Join(controls: () => new CartInput { Push = push });
        var watcher = Join();
        // A position can still be NaN when a client already plays. Comparisons with NaN are false,
        // so the checks below would fail for no good reason.
        RunUntil(() => driver.Plays && watcher.Plays && !float.IsNaN(PositionOf(driver.Entities, driver.Id)));
        RunFrames(120);

        // The cart answers in the first step after the key was pressed.
        var (start, tick) = (PositionOf(driver.Entities, driver.Id), driver.Time.furthestPredictedTick);
        push = 0.3337f;
        RunUntil(() => driver.Time.furthestPredictedTick > tick);
        Assert.True(PositionOf(driver.Entities, driver.Id) > start);

        var (lastPush, leaps, corrections) = (push, 0, 0);
        for (var frame = 0; frame < 3600; frame++)
        {
            push = frame / 20 % 2 == 0 ? 0.3337f : -0.7771f;
            // What the client should show if nobody corrected it. It is taken anew from the client
            // in each frame, so a deviation counts where it arises and isn't carried along.
            var alone = MotionOf(driver.Entities, driver.Id);
            tick = driver.Time.furthestPredictedTick;
            RunFrames(1);
            Assert.InRange(driver.Time.targetPredictionTick - driver.Time.lastValidatedTick, 1u, 13u);
            // Runs once for each step that this frame predicted, and not at all in a frame without
            // one. With two steps, the first counts as a leap and repeats the old push, and the
            // second takes the new one.
            for (var steps = driver.Time.furthestPredictedTick - tick; steps > 0; steps--)
            {
                // A step that was skipped goes on with the push before.
                leaps += steps > 1 ? 1 : 0;
                lastPush = steps > 1 ? lastPush : push;
                alone.Push(lastPush, 1 / 30f);
            }

            corrections += MathF.Abs(PositionOf(driver.Entities, driver.Id) - alone.Position) > 0.002f ? 1 : 0;
        }

        // Up to three times in such a minute the client gets further ahead, by two steps at once. And every twenty minutes a change of the
        // push comes too late, however often it was sent.
        Assert.InRange(leaps, 0, 5);
        Assert.InRange(corrections, 0, 2);
        Assert.Equal(0, WrongRecords);
        // Guards the line above: no wrong records would mean little if hardly any had been
        // compared.
        Assert.True(RightRecords > 3000, $"{RightRecords}");
        push = 0;
        // Server, driver and watcher don't show the same tick at the same moment, so their
        // positions can be compared only after the cart has had time to come to rest.
        RunFrames(300);
        var position = PositionOf(ServerEntities, driver.Id);
        Assert.Equal(position, PositionOf(driver.Entities, driver.Id), 0.002f);
        Assert.Equal(position, PositionOf(watcher.Entities, driver.Id), 0.002f);
    }

    /// <summary>A client counts with the number that travels, and a server with no more than full throttle.</summary>
    [Fact]
    public void NobodyIsPushedHarderThanAllowed()
    {
        StartServer();
        var cheat = Join(controls: () => new CartInput { Push = 1.5009f });
        RunUntil(() => cheat.Plays);
        RunFrames(60);

        // 1.5009 is finer than what the message carries. The client already holds the rounded 1.5,
        // so the comparison can be exact, and the server limits it to 1.
        Assert.Equal(1.5f, PushIn(cheat.Entities));
        Assert.Equal(1, PushIn(ServerEntities));

        static float PushIn(EntityManager entities) =>
            entities.Read<CartInputComponent>(Assert.Single(entities.Query<CartInputComponent>().ToArray())).Input.Push;
    }

    [Fact]
    public void ThrownStonesAreThereAtOnceAndOnlyOnce()
    {
        (Configuration.UseSimulator, Configuration.SimulatorPacketDropPercentage) = (true, 5);
        StartServer();
        var throws = 0;
        // With throws at 1, the first call gives true and takes it to 0; later calls see 0 or
        // less. So a single input asks for the throw.
        var thrower = Join(controls: () => new CartInput { Throw = throws-- > 0 });
        var watcher = Join();
        RunUntil(() => thrower.Plays && watcher.Plays && !float.IsNaN(PositionOf(thrower.Entities, thrower.Id)));
        RunFrames(60);

        var stones = thrower.Entities.Query<Stone>();
        for (var round = 0; round < 20; round++)
        {
            throws = 1;
            // Time for about one step, so the two stones that a throw makes must come from the
            // client's own prediction.
            RunFrames(2);
            Assert.Equal(2, stones.Count);
            for (var frame = 0; frame < 90; frame++)
            {
                RunFrames(1);
                // If the server's stones were added to the predicted ones instead of taking their
                // place, there would be up to four here.
                Assert.True(stones.Count <= 2 && watcher.Entities.Query<Stone>().Count <= 2);
            }

            Assert.Equal(0, stones.Count);
        }

        // After twenty throws, nothing may be left over that carries the one component without the
        // other.
        Assert.Equal(0, thrower.Entities.Query<HcNetDetectedEntity>().Without<HcNetEntity>().Count);
    }

    /// <summary>A client takes one step a frame at most, and so has no input of his own for each third tick.</summary>
    [Fact]
    public void FewFramesAreNoBadLineAndNothingIsDoneTwiceForThem()
    {
        StartServer();
        // At 20 frames a second a frame is worth 1.5 steps, so the server must be allowed two in
        // one frame to keep up.
        ServerSession.SetMaxFixedUpdatesPerFrame(2);
        var throws = 0;
        var player = Join(controls: () => new CartInput { Throw = throws-- > 0 });
        RunUntil(() => player.Plays);
        RunFrames(300, framesPerSecond: 20);
        Assert.InRange(player.Time.requiredPredictionTicksAheadOfServer, 2u, 5u);

        // Counted on the server, which has to fill in for the missing inputs. If it repeated the
        // throw along with the rest, more than two stones would appear.
        var stones = ServerEntities.Query<Stone>();
        for (var round = 0; round < 6; round++)
        {
            throws = 1;
            var most = 0;
            for (var frame = 0; frame < 31; frame++)
            {
                RunFrames(1, framesPerSecond: 20);
                most = Math.Max(most, stones.Count);
            }

            // The 2 shows that the throw arrived and was done once, the 0 that its stones were
            // gone again after 31 frames, about a second and a half.
            Assert.Equal((2, 0), (most, stones.Count));
        }
    }

    [Fact]
    public void APlayerWhoIsRefusedReadsWhy()
    {
        StartServer();
        var refused = Join(CartServer.BadWord);
        RunUntil(() => refused.State.Told.Count > 0);
        // The client may read the refusal before the server has noticed the end of the connection,
        // so both are waited for.
        RunUntil(() => Server.Told.Count == 2);

        Assert.Equal(["lost: AuthFailed"], refused.State.Told);
        // There is no "1 came": whoever is refused was never a player.
        Assert.Equal(["listening", "1 left"], Server.Told);
    }

    [Fact]
    public void ASessionThatHasLeftItsServerHearsTheNextOne()
    {
        StartServer();
        var player = Join();
        RunUntil(() => player.Plays);
        player.Session.RemoveSessionState<CartClient>();
        RunFrames(5);
        // The same state object is used again, so nothing from its first connection may stand in
        // the way of the second.
        player.Session.AddSessionState(player.State);
        RunUntil(() => player.Plays);
        var tick = player.Time.lastValidatedTick;
        // Playing again is not enough. The validated tick must keep rising, which takes fresh word
        // from the server.
        RunUntil(() => player.Time.lastValidatedTick > tick + 20);
    }

    /// <summary>All that the server hasn't confirmed is computed again and again.</summary>
    [Fact]
    public void WithoutAWordFromTheServerAClientForetellsSomeTicksAndNoMore()
    {
        StartServer();
        var player = Join();
        RunUntil(() => player.Plays);
        // This silences the snapshots while the session and its connection stay as they are.
        ServerSession.SimulationWorld.System<HcNetServerEntitySystem>().Enabled = false;
        RunFrames(90);
        // Equal, not merely at most: the client goes right up to the limit and stops there.
        Assert.Equal(HcNetClientTime.MaxTicksAheadOfServerAllowed, (int)player.Time.GetPredictedTicksAheadOfServer());
    }

    [Fact]
    public void AServerWhosePortIsTakenSaysSo()
    {
        StartServer();
        // The argument is evaluated first, while ServerSession is still the one that holds the
        // port.
        StartServer(ServerSession.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort);

        Assert.Equal(["not listening"], Server.Told);
        Assert.Equal(["HcServerConnectionSystem: Failed to bind to endpoint"], TakeErrors());
    }

    [Fact]
    public void WhatIsGoneFromTheLevelIsGoneForThoseWhoJoinLaterAndItsNumberStaysUnused()
    {
        StartServer(placedCarts: 3);
        RunFrames(4);
        ServerEntities.Destroy(ServerSession.SimulationWorld.System<HcNetServerEntitySystem>().NetworkEntityMap[2]);
        RunFrames(4);

        // The client places all three carts itself and must be told that the second is gone.
        // Several joins in a row also show that new carts don't get the free number.
        for (var round = 0; round < 3; round++)
        {
            var player = Join(placedCarts: 3);
            RunUntil(() => player.Plays);
            RunFrames(20);
            var known = player.Session.SimulationWorld.System<HcNetClientEntitySystem>().NetworkEntityMap;
            var right = ServerSession.SimulationWorld.System<HcNetServerEntitySystem>().NetworkEntityMap;
            Assert.Equal(right.Keys.Order(), known.Keys.Order());
            Assert.DoesNotContain(2, known.Keys);
            // A cart missing from the map, such as a placed one that was not removed, would make
            // the second count larger.
            Assert.Equal(known.Count, player.Entities.Query<Cart>().Count);
            player.Session.Dispose();
            RunFrames(10);
        }
    }

    [Fact]
    public void WhatDoesNotFitIntoASnapshotGetsItsTurn()
    {
        Configuration.ServerMaxSnapshotSize = 100;
        (Configuration.UseSimulator, Configuration.SimulatorPacketDropPercentage) = (true, 5);
        StartServer(placedCarts: 60);
        var player = Join(placedCarts: 60);
        RunUntil(() => player.Plays);
        var random = new Random(3);
        var carts = ServerEntities.Query<Cart, Motion, HcNetEntity>();
        for (var frame = 0; frame < 1200; frame++)
        {
            foreach (var cart in carts)
            {
                // Speeds change by -3 to 3 in each frame, so there is nearly always more news than
                // 100 bytes can hold.
                cart.Write<Motion>().Speed += random.Next(-3, 4);
            }

            if (frame % 100 == 99)
            {
                // Works on a copy of the query's result. This happens in frames 99, 199 and so on
                // to 1199: twelve times four, 48 carts.
                ServerEntities.Destroy(carts.ToArray().AsSpan(random.Next(5), 4));
            }

            RunFrames(1);
            Assert.InRange(player.State.Client!.GetSnapshotRecvSize(), 1, 100);
        }

        // Without new changes or losses of carts, all that was dropped or put off can now catch
        // up.
        RunFrames(120);
        Assert.Equal(carts.Count, player.Entities.Query<Cart>().Count);
        Assert.All(carts.ToArray(), cart =>
        {
            // An entity means nothing in another world, so the two copies are matched by network
            // number.
            var id = ServerEntities.Read<HcNetEntity>(cart).netEntId;
            var copy = player.Session.SimulationWorld.System<HcNetClientEntitySystem>().NetworkEntityMap[id];
            Assert.Equal(ServerEntities.Read<Motion>(cart).Position, player.Entities.Read<Motion>(copy).Position, 0.01f);
        });
    }

    [Fact]
    public void AStepOfServerAndClientsAllocatesNothing()
    {
        (Configuration.UseSimulator, Configuration.SimulatorPacketDropPercentage) = (true, 5);
        StartServer();
        var throws = 0;
        // The counter is shared by the three players, so one call in forty throws, whoever makes
        // it.
        CartInput Controls() => new() { Push = 1, Throw = throws++ % 40 == 0 };
        // ToList makes the three clients join once. The bare Select would let new ones join
        // whenever it is enumerated.
        var players = Enumerable.Range(0, 3).Select(_ => Join(controls: Controls)).ToList();
        RunUntil(() => players.TrueForAll(player => player.Plays));
        Keeping = false;

        Assert.Equal(0, Allocations.Of(() => RunFrames(60), rounds: 100));
    }
}
