/*
 * Checks when states are entered, signalled, left and unloaded, mainly through the order of the
 * lines that DiaryLogic writes. Many tests run a FlowGraph with Start and make a logic send
 * through Send, which also runs two frames; StateSendSignal alone leaves the signal waiting, so
 * that two can meet in one frame. Two tests on slow loading drive a single State by hand instead,
 * with IssueStateDirective, UpdateTransitions and Update. TakeDiary empties the diary, so a check
 * sees what happened since the last one.
 */
using Orvane.Flow;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Flow;

public sealed class StateTests : FlowFixture
{
    [Fact]
    public void AChainOfEntriesIsDoneInOneFrame()
    {
        Start(Game());
        Assert.Equal("Main attached, Main enter 0, Main signal 0 entry, Menu attached, Menu enter 0, Menu signal 0 entry", TakeDiary());

        Send("Menu", "Play");
        // The numbers are places in the list of ports, not ids: Start is the second input of
        // Drive, so its place is 1, while FlowGraph gives it the id 13.
        Assert.Equal("Menu exit 0, Drive attached, Drive enter 1, Drive signal 1 entry", TakeDiary());
        Assert.Equal((StateStatus.Unloaded, StateStatus.Active), (StatusOf("/Main/Menu"), StatusOf("/Main/Drive")));

        Send("Drive", "End");
        // Drive leaves by End, its second output, which links to Main's Out; when the root state
        // leaves, the machine has finished.
        Assert.Equal("Drive exit 1, Main exit 0", TakeDiary());
        Assert.True(Loader.HasFinished);
    }

    [Fact]
    public void ASignalLinkLeavesItsSenderActive()
    {
        Start(Game());
        Send("Menu", "Play");
        TakeDiary();

        Send("Drive", "Started");
        Assert.Equal("Music attached, Music enter 0, Music signal 0 entry", TakeDiary());
        Send("Drive", "Started");
        // Music is active already, so it hears the signal without being entered again, and the
        // entry mark is missing.
        Assert.Equal("Music signal 0", TakeDiary());

        Send("Drive", "End");
        // Music isn't left through a port but taken along by Main, hence none. Children leave
        // before their parent.
        Assert.Equal("Drive exit 1, Music exit none, Main exit 0", TakeDiary());
    }

    [Fact]
    public void OnlyTheLastSignalOfAFrameCountsAndUnknownPortsAreIgnored()
    {
        Start(Game());
        TakeDiary();
        // Port names are case-sensitive, so play is not Play and nothing happens.
        Send("Menu", "play");
        Assert.Equal("", TakeDiary());

        // No frame runs between the two signals, so Quit replaces Play. Otherwise Drive would show
        // up in the diary.
        LogicOf("Menu").StateSendSignal("Play");
        Send("Menu", "Quit");
        Assert.Equal("Menu exit 1, Main exit 0", TakeDiary());
    }

    [Fact]
    public void ChildrenThatLoadWithTheirParentWaitForItAndLeaveWithIt()
    {
        var isReady = false;
        var child = new FlowGraph("Child");
        // This content loads until isReady is set. It has no logic, so the diary says nothing of
        // the child.
        child.Description.Loadable = new SlowLoadable(() => isReady);
        var screen = new FlowGraph("Screen").Logged(Diary)
            .Place(child, loadOnParentEnter: true).Enter("In", "Child").Link("Child.Out", "Out");
        Start(new FlowGraph("Main").Place(screen).Enter("In", "Screen").Link("Screen.Out", "Out"));
        // Screen's own logic is attached already, but Screen stays in Loading until the child that
        // loads with it is done.
        Assert.Equal((StateStatus.Loading, StateStatus.Loading), (StatusOf("Screen"), StatusOf("Child")));
        Assert.Equal("Screen attached", TakeDiary());

        isReady = true;
        RunFrames(4);
        Assert.Equal((StateStatus.Active, StateStatus.Active), (StatusOf("Screen"), StatusOf("Child")));
        Assert.Equal("Screen enter 0, Screen signal 0 entry", TakeDiary());

        Send("Screen", "Out");
        Assert.Equal((StateStatus.Unloaded, StateStatus.Unloaded), (StatusOf("Screen"), StatusOf("Child")));
        Assert.True(Loader.HasFinished);
    }

    [Fact]
    public void AStateThatIsLeftWhileItLoadsDoesNotComeUpLater()
    {
        var isReady = false;
        var slow = new FlowGraph("Slow", "A B", "Out");
        slow.Description.Loadable = new SlowLoadable(() => isReady) { Own = new DiaryLogic("Slow", Diary) };
        var state = new State("Slow", slow.Description, null, new StateMachineContext(null, null), null);
        // Gives each directive a round of its own, so that two of them don't meet in the same
        // UpdateTransitions.
        void Tell(State.Directive directive, int port)
        {
            state.IssueStateDirective(directive, port);
            state.UpdateTransitions();
        }

        Tell(State.Directive.SignalIn, 0);
        // The exit comes while the content still loads. The logic may be attached, but it must not
        // be entered once the content is there.
        Tell(State.Directive.Exit, -1);
        isReady = true;
        state.Update();
        state.UpdateTransitions();
        Assert.Equal((StateStatus.Unloaded, "Slow attached"), (state.CurrentStatus, TakeDiary()));

        // Who comes back while it still loads, finds it.
        isReady = false;
        Tell(State.Directive.SignalIn, 0);
        Tell(State.Directive.Exit, -1);
        // The last signal decides: the state is entered by port 1, and the 0 from before the exit
        // is forgotten.
        Tell(State.Directive.SignalIn, 1);
        isReady = true;
        state.Update();
        state.UpdateTransitions();
        Assert.Equal((StateStatus.Active, "Slow attached, Slow enter 1, Slow signal 1 entry"), (state.CurrentStatus, TakeDiary()));
    }

    [Fact]
    public void SignalsWaitWhileAStateLoadsAndArriveOnceEach()
    {
        var isReady = false;
        var slow = new FlowGraph("Slow", "A B", "Out");
        slow.Description.Loadable = new SlowLoadable(() => isReady) { Own = new DiaryLogic("Slow", Diary) };
        var state = new State("Slow", slow.Description, null, new StateMachineContext(null, null), null);
        // The third signal repeats the first and is dropped. The state is entered once, by port 1
        // which came first, and then hears 1 and 0 in the order of their arrival.
        foreach (var port in new[] { 1, 0, 1 })
        {
            state.IssueStateDirective(State.Directive.SignalIn, port);
            state.UpdateTransitions();
        }

        Assert.Equal("", TakeDiary());
        isReady = true;
        state.Update();
        state.UpdateTransitions();
        Assert.Equal("Slow attached, Slow enter 1, Slow signal 1 entry, Slow signal 0 entry", TakeDiary());

        // Entered again while it leaves: it leaves first.
        state.IssueStateDirective(State.Directive.Exit, -1);
        state.IssueStateDirective(State.Directive.SignalIn, 0);
        state.UpdateTransitions();
        // The content is still ready, so it is back at once, and leaving and coming back fit into
        // one round.
        Assert.Equal("Slow exit none, Slow attached, Slow enter 0, Slow signal 0 entry", TakeDiary());
    }

    [Fact]
    public void WhatAChildSendsWhileItsParentLeavesIsNotSentLater()
    {
        var inner = new FlowGraph("Inner", "In", "A B").Logged(Diary);
        var screen = new FlowGraph("Screen", "In", "Next Other").Logged(Diary).Place(inner).Enter("In", "Inner").Link("Inner.B", "Other");
        var main = new FlowGraph("Main")
            .Place(screen).Place(new FlowGraph("Next").Logged(Diary)).Place(new FlowGraph("Other").Logged(Diary))
            .Enter("In", "Screen").Link("Screen.Next", "Next.In").Link("Screen.Other", "Other.In").Link("Next.Out", "Screen.In");
        Start(main);
        // Both signals are waiting when the frame begins. Screen leaves by Next, so Inner's B,
        // whose link leads out through Screen, must lead nowhere.
        LogicOf("Inner").StateSendSignal("B");
        Send("Screen", "Next");
        TakeDiary();
        // Next leads back into Screen and from there into Inner. If B were still waiting, Other
        // would be entered now.
        Send("Next", "Out");
        Assert.DoesNotContain("Other", TakeDiary());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyIsEnteredByASiblingWhileTheirParentLeaves(bool loadOnParentEnter)
    {
        // With true, Second is loaded along with Screen and could be entered at once; with false
        // it would have to load first. The result must be the same.
        var screen = new FlowGraph("Screen").Logged(Diary)
            .Place(new FlowGraph("First").Logged(Diary)).Place(new FlowGraph("Second").Logged(Diary), loadOnParentEnter)
            .Enter("In", "First").Link("First.Out", "Second.In");
        Start(new FlowGraph("Main").Place(screen).Enter("In", "Screen").Link("Screen.Out", "Out"));
        TakeDiary();
        LogicOf("First").StateSendSignal("Out");
        Send("Screen", "Out");
        // First leaves without a port although it had sent Out, because the exit of its parent
        // goes first.
        Assert.Equal(("First exit none, Screen exit 0", StateStatus.Unloaded), (TakeDiary(), StatusOf("Second")));
    }

    [Fact]
    public void ASignalToAStateThatLeavesEntersNobodyInsideIt()
    {
        var screen = new FlowGraph("Screen", "In Again").Logged(Diary)
            .Place(new FlowGraph("Hint").Logged(Diary), loadOnParentEnter: true).Enter("Again", "Hint");
        Start(new FlowGraph("Main").Place(screen).Place(new FlowGraph("Bell", "In", "Ring").Logged(Diary))
            .Enter("In", "Screen").Enter("In", "Bell").Link("Bell.Ring", "Screen.Again", LinkType.Signal).Link("Screen.Out", "Out"));
        TakeDiary();
        // The ring reaches Screen's second input, Again, which leads on to Hint, and Screen is
        // told to leave one frame later. Screen still hears the signal, but Hint must not appear
        // in the diary.
        LogicOf("Bell").StateSendSignal("Ring");
        RunFrames(1);
        Send("Screen", "Out");
        Assert.Equal(("Screen signal 1, Screen exit 0, Bell exit none", StateStatus.Unloaded), (TakeDiary(), StatusOf("Hint")));
    }

    [Fact]
    public void LogicThatThrowsIsNamedAndTheMachineGoesOn()
    {
        StateMachineClassCreator.RegisterCreator("Bomb", () => new Bomb());
        var bomb = new FlowGraph("Bomb");
        bomb.Description.Loadable = new StateLoadableClass { ClassFullName = "Bomb" };
        var lost = new FlowGraph("Lost");
        lost.Description.Loadable = new StateLoadableClass { ClassFullName = "No.Such.Logic" };
        Start(new FlowGraph("Main").Logged(Diary).Place(bomb).Place(lost).Enter("In", "Bomb").Enter("In", "Lost"));
        // Sorted, so the test doesn't depend on which of the two failures is logged first.
        Assert.Equal(
            ["Bomb, the logic of the state 'Bomb', failed in StateEnter.", "There is no flow logic 'No.Such.Logic'."], TakeErrors().Order());
        // A failed logic doesn't hold its state back: Bomb is active after the exception, and Lost
        // without any logic.
        Assert.Equal((StateStatus.Active, StateStatus.Active), (StatusOf("Bomb"), StatusOf("Lost")));
        Send("Main", "Out");
        Assert.True(Loader.HasFinished);
    }

    [Fact]
    public void ClassesThatAreNoLogicAreNotEvenBuilt()
    {
        var state = new FlowGraph("State");
        // Trap is a real class that could be built, but it is no IStateLogic. The check has to
        // come before an instance is made, which the static flag would show.
        state.Description.Loadable = new StateLoadableClass { ClassFullName = typeof(Trap).FullName! };
        Start(state);
        Assert.Equal([$"There is no flow logic '{typeof(Trap).FullName}'."], TakeErrors());
        Assert.False(Trap.WasBuilt);
    }

    [Theory]
    [InlineData(typeof(StateLoadableAddressablePrefab))]
    [InlineData(typeof(StateLoadableScene))]
    public void TheTopStateMayUseWhatIsThereAlready(Type kind)
    {
        var screen = new SceneObject("screen");
        var logic = screen.Add<ScreenLogic>();
        var graph = new FlowGraph("Screen");
        // Neither an address nor a scene name is set, so the logic can come from the existing
        // screen alone.
        graph.Description.Loadable = (StateLoadableDescription)Activator.CreateInstance(kind)!;
        Start(graph, existing: screen);
        Assert.Equal(1, logic.Entries);
        Loader.Owner.Destroy();
        RunFrames(1);
        // The machine didn't make the screen, so it must not destroy it when it goes.
        Assert.True(screen.IsAlive);
    }

    [Fact]
    public void AnIdleMachineAndASignalAllocateNothing()
    {
        Start(Game());
        Send("Menu", "Play");
        Send("Drive", "Started");
        // Root and logic are looked up beforehand, so that the lookups don't count in the
        // measurement.
        var root = Loader.RootState!;
        var drive = LogicOf("Drive");
        Assert.Equal(0, Allocations.Of(() =>
        {
            root.UpdateTransitions();
            root.Update();
        }));
        // Makes room in advance, as a growing list would allocate and spoil the measurement.
        Diary.Capacity = 100;
        Assert.Equal(0, Allocations.Of(() => drive.StateSendSignal("Started")));
    }

    /// <summary>
    /// Started is the one link of type Signal; the others are transitions, by which the sender
    /// leaves. Quit and End both lead to Main's Out and so finish the machine.
    /// </summary>
    private FlowGraph Game() => new FlowGraph("Main").Logged(Diary)
        .Place(new FlowGraph("Menu", "In", "Play Quit").Logged(Diary))
        .Place(new FlowGraph("Drive", "Again Start", "Started End").Logged(Diary))
        .Place(new FlowGraph("Music").Logged(Diary))
        .Enter("In", "Menu")
        .Link("Menu.Play", "Drive.Start")
        .Link("Menu.Quit", "Out")
        .Link("Drive.Started", "Music.In", LinkType.Signal)
        .Link("Drive.End", "Out");

    private sealed class Bomb : StateLogic
    {
        public override void StateEnter(int inPortIndex) => throw new NotSupportedException();
    }

    public sealed class Trap
    {
        public Trap() => WasBuilt = true;

        public static bool WasBuilt { get; private set; }
    }

    private sealed class ScreenLogic : StateLogicBehaviour
    {
        public int Entries { get; private set; }

        public override void StateEnter(int inPortIndex) => Entries++;
    }
}
