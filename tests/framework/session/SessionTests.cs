/*
 * Checks how a session fits into the engine's frame loop: the order of its callbacks, changes and
 * steps, how it is disposed, and how it shares the loop with another session. Queued changes and
 * the last part of disposing wait for a frame, so the tests make their calls, run a frame and then
 * look. What fails inside the frame is logged instead of thrown, and such tests take the errors,
 * because the fixture fails a test on those left over.
 */
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Loop;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class SessionTests : SessionFixture
{
    [Fact]
    public void AFrameRunsCallbacksChangesAndStepsInOrder()
    {
        var order = new List<string>();
        Session.AddPreEcsUpdateCallback(() => order.Add("before"));
        Session.AddPreFixedStepCallback((_, tick) => order.Add($"before step {tick}"));
        Session.AddPostFixedStepCallback((_, tick) => order.Add($"after step {tick}"));
        Session.AddPostFinalFixedStepCallback((_, tick) => order.Add($"last step {tick}"));
        Session.AddPostEcsUpdateCallback(() => order.Add("after"));
        Session.SetMaxFixedUpdatesPerFrame(2);
        Session.QueueWorldModifier(
            (session, _) =>
            {
                order.Add("change");
                // A change queued by a change still runs in this frame, after the first one's done
                // callback and before the steps.
                session.QueueWorldModifier((_, _) => order.Add("change of a change"));
            },
            _ => order.Add("change done"));

        RunFrame(Step * 2);

        Assert.Equal(
            [
                "before", "change", "change done", "change of a change",
                "before step 1", "after step 1", "before step 2", "after step 2", "last step 2", "after",
            ],
            order);
    }

    [Fact]
    public void ADisposedSessionIsStillThereUntilTheFrameEnds()
    {
        Session.CreatePlayer();
        Session.CreateAndAddSessionState<LeavingState>();
        // Disposing ends players and initialisation at once. The world lives on until the frame is
        // over, so that systems can finish.
        Session.Dispose();

        Assert.Empty(Session.Players);
        Assert.False(Session.IsInitialised);
        Assert.False(Session.SimulationWorld.IsDisposed);
        Assert.Equal("Halcyon Session is not initialised", Assert.Throws<InvalidOperationException>(() => Session.CreatePlayer()).Message);

        RunFrame();

        Assert.True(Session.IsDisposed);
        Assert.True(Session.SimulationWorld.IsDisposed);
        // The session must leave nothing behind in any phase of the loop, or later frames would
        // call into a disposed world.
        var entries = Enum.GetValues<FramePhase>().SelectMany(phase => Runtime.Current.Loop[phase]);
        Assert.DoesNotContain(entries, entry => IsOfSession(entry.Tag!));
    }

    [Fact]
    public void AStateThatFailsToEndDoesNotKeepTheOthersAlive()
    {
        var other = new OrderedState([], "other");
        // The failing state is added first, so the other one is disposed with a failure next to
        // it.
        Session.AddSessionState(new FailingState());
        Session.AddSessionState(other);

        Session.Dispose();
        RunFrame();

        Assert.True(other.IsDestroyed);
        Assert.True(Session.IsDisposed);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void AChangeThatFailsLeavesTheLaterOnesForTheNextFrame()
    {
        var done = false;
        Session.QueueWorldModifier((_, _) => throw new InvalidOperationException("broken change"));
        Session.QueueWorldModifier((_, _) => done = true);

        // The failure ends the changes of this frame. The second change stays queued and runs in
        // the next frame rather than being lost.
        RunFrame();
        Assert.Single(TakeErrors());
        Assert.False(done);
        RunFrame();
        Assert.True(done);
    }

    [Fact]
    public void RefusedCallsOnlySaySo()
    {
        new HcSession().Dispose();
        Session.Initialise("Again");
        // The only one of these calls that is accepted, so five calls leave four errors. No frame
        // is needed for the last two to be refused.
        Session.Dispose();
        Session.Dispose();
        Session.Initialise("Once more");

        Assert.Equal(
            [
                "You're trying to dispose a Halcyon session that hasn't been initialised",
                "Halcyon session is already initialized",
                "You're trying to dispose a Halcyon session that has already been told to dispose",
                "Halcyon session has been disposed, create a new HcSession object to start a new session",
            ],
            TakeErrors());
    }

    /// <summary>
    /// Initialisation and presentation go through the sessions in the order of their creation, but
    /// updates and simulation start with the latest.
    /// </summary>
    [Fact]
    public void ALaterSessionSimulatesFirstAndPresentsLast()
    {
        var order = new List<string>();
        using var later = new HcSession();
        later.Initialise("Later");
        foreach (var session in new[] { Session, later })
        {
            session.AddPreEcsUpdateCallback(() => order.Add($"update {session.SessionName}"));
            session.AddPostEcsUpdateCallback(() => order.Add($"simulate {session.SessionName}"));
            var world = session.SimulationWorld;
            world.System<InitialisationGroup>().Add(new Witness(world, () => order.Add($"initialise {session.SessionName}")));
            world.System<PresentationGroup>().Add(new Witness(world, () => order.Add($"present {session.SessionName}")));
        }

        RunFrame();
        Assert.Equal(
            [
                "initialise Test", "initialise Later", "update Later", "simulate Later", "update Test", "simulate Test", "present Test",
                "present Later",
            ],
            order);

        order.Clear();
        Session.Dispose();
        // The disposal is completed in this frame, so its entries are cleared and only the frame
        // after it is compared.
        RunFrame();
        order.Clear();
        RunFrame();
        Assert.Equal(["initialise Later", "update Later", "simulate Later", "present Later"], order);
    }

    [Fact]
    public void TheFrameLoopCanBeRead()
    {
        HcEnginePlayerLoop.DebugPrintPlayerLoop();

        // The whole tree is one log entry, with one tab for each level of depth. The session's own
        // entry must come right before its simulation group.
        var lines = Log[^1].Message.Split(Environment.NewLine);
        Assert.Equal("ROOT NODE", lines[0]);
        Assert.Equal(["\tUpdate", "\t\tIHcSession", "\t\tSimulationGroup"], lines.SkipWhile(line => line != "\tUpdate").Take(3));
    }

    /// <summary>
    /// Session entries in the loop are tagged either with the session interface or with the type of
    /// a system group.
    /// </summary>
    private static bool IsOfSession(Type tag) => tag == typeof(IHcSession) || tag.IsAssignableTo(typeof(SystemGroup));

    private sealed class Witness(World world, Action seen) : EntitySystem(world)
    {
        protected override void OnUpdate() => seen();
    }

    private sealed class LeavingState : IHcSessionState
    {
        public void InitState(IHcSession session)
        {
        }

        /// <summary>
        /// Queued while the session is being disposed. If it were run, its exception would be
        /// logged, and the test would fail on that error.
        /// </summary>
        public void DestroyState(IHcSession session) =>
            session.QueueWorldModifier((_, _) => throw new InvalidOperationException("A disposed session makes no changes."));
    }

    private sealed class FailingState : IHcSessionState
    {
        public void InitState(IHcSession session)
        {
        }

        public void DestroyState(IHcSession session) => throw new InvalidOperationException("broken state");
    }
}
