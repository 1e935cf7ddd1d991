/*
 * Drives the frame and command extensions of a container through a real Runtime. The tests
 * register an extension, bind and resolve or dispatch, run frames, and then read what small
 * recording objects noted. Runtime and container are new for each test, and Dispose ends the
 * runtime afterwards, even where a test has already done so. Command and Ring are not nested, so a
 * namespace and a plain name are enough to denote Ring in the timed dispatch.
 */
using Orvane.Injection;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Injection;

public sealed class CommandTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly InjectionContainer container = new("test");

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void ResolvedObjectsHearOfFrames()
    {
        container.RegisterExtension<EventCallerContainerExtension>();
        container.Bind<Worker>().ToSingleton();
        var worker = container.Resolve<Worker>();
        // Resolving the singleton again must not enlist it twice, or each call below would appear
        // twice in the text.
        container.Resolve<Worker>();
        runtime.RunFrame(0.04f);
        Assert.Equal("fixed update late", worker.Take());

        // With a time scale of 0 the frame must add no update, late or fixed call, so "pause"
        // stands alone in the next text.
        runtime.Time.TimeScale = 0;
        runtime.RunFrame(0.04f);
        runtime.Scenes.ChangePause(true);
        Assert.Equal("pause", worker.Take());

        // Quit has to reach the worker before dispose. The class's own Dispose then ends the same
        // runtime a second time.
        runtime.Dispose();
        Assert.Equal("quit dispose", worker.Take());
    }

    [Fact]
    public void WhatAContainerHasMadeEndsWithItAndOnlyOnce()
    {
        container.RegisterExtension<EventCallerContainerExtension>();
        container.Bind<Worker>().ToSingleton();
        var worker = container.Resolve<Worker>();
        container.Dispose();
        // The frame after the container's end shows that the worker was also taken off the update
        // lists: one more call would follow "dispose" in the text.
        runtime.RunFrame(0.04f);
        Assert.Equal("dispose", worker.Take());
    }

    [Fact]
    public void WhatEndsItsContainerEndsOnlyOnce()
    {
        container.RegisterExtension<EventCallerContainerExtension>();
        container.Bind<Host>().ToSingleton();
        var host = container.Resolve<Host>();
        // The host disposes its container from within its own Dispose, so the container is entered
        // while objects are being ended. A count of 2 would mean that it ended the host again.
        host.Ends = container.Dispose;
        runtime.Dispose();
        Assert.Equal(1, host.Count);
    }

    [Fact]
    public void CommandsArePooledInjectedAndReleased()
    {
        var dispatcher = CreateDispatcher();
        var options = dispatcher.Dispatch(typeof(Greet), "world");
        // The tag is set after Dispatch has returned, and it must still reach the command, which
        // notes it in LastTag.
        options.Tag = "first";
        var greet = (Greet)options.Command!;
        Assert.Equal("hello world", greet.Said);
        Assert.Equal("first", greet.LastTag);
        Assert.False(greet.Running);
        // The first run did not ask to be kept alive, so the command went back to the pool and the
        // next dispatch gets the same object.
        Assert.Same(greet, dispatcher.Dispatch(typeof(Greet), "again").Command);

        // The exception from Execute comes out of Dispatch unwrapped, and the command must not be
        // left marked as running.
        Assert.Throws<NotSupportedException>(() => dispatcher.Dispatch(typeof(Greet), "fail"));
        Assert.False(greet.Running);
        Assert.Equal(
            "The type is not a command.", Assert.Throws<CommandException>(() => dispatcher.RegisterCommand(typeof(string))).Message);
        Assert.Equal(
            "There is no command registered for the type System.String.",
            Assert.Throws<CommandException>(() => dispatcher.Dispatch(typeof(string))).Message);
    }

    [Fact]
    public void ACommandThatStaysAliveIsUpdatedUntilItsRelease()
    {
        var dispatcher = CreateDispatcher();
        var first = (Greet)dispatcher.Dispatch(typeof(Greet), "stay").Command!;
        var second = (Greet)dispatcher.Dispatch(typeof(Greet), "stay").Command!;
        // Both commands stay in use and MaxPoolSize is 2, so a third has no place.
        Assert.Equal(
            $"Reached max pool size for command {typeof(Greet)}.",
            Assert.Throws<CommandException>(() => dispatcher.Dispatch(typeof(Greet), "stay")).Message);

        runtime.RunFrame(0.1f);
        // Released between two frames, the first command gets 1 update and the second gets 2. Its
        // place is then free, so the next dispatch returns it although the second is still busy.
        dispatcher.Release(first);
        runtime.RunFrame(0.1f);
        Assert.Equal((1, 2), (first.Updates, second.Updates));
        Assert.Same(first, dispatcher.Dispatch(typeof(Greet), "stay").Command);
    }

    [Fact]
    public void ACommandThatEndsItselfHoldsUpNoOther()
    {
        var dispatcher = CreateDispatcher();
        var first = (Greet)dispatcher.Dispatch(typeof(Greet), "stay").Command!;
        var second = (Greet)dispatcher.Dispatch(typeof(Greet), "stay").Command!;
        // The release happens inside the update pass. If it shifted the list being walked, the
        // second command could miss its turn and its count would be 0.
        first.Updated += () => dispatcher.Release(first);
        runtime.RunFrame(0.1f);
        Assert.Equal((1, 1), (first.Updates, second.Updates));
    }

    [Fact]
    public void ASceneCanDispatchACommandAfterAWhile()
    {
        new SceneObject("context").Add<CommandContext>();
        // The object starts inactive so that name and timer are set before the component is
        // enabled.
        var timer = new SceneObject("timer") { IsActive = false };
        var dispatch = timer.Add<TimedCommandDispatch>();
        (dispatch.CommandNamespace, dispatch.CommandName, dispatch.Timer) = (typeof(Ring).Namespace!, nameof(Ring), 1);
        timer.SetActive(true);
        runtime.RunFrame(0.5f);
        Assert.Equal(0, Ring.Count);
        // 0.5 + 0.6 = 1.1 passes the timer of 1 and dispatches once; two further seconds must not
        // dispatch again.
        runtime.RunFrame(0.6f);
        runtime.RunFrame(2f);
        Assert.Equal(1, Ring.Count);
    }

    private CommandDispatcher CreateDispatcher()
    {
        // This string fills Greet.Word, which is how the parameter "world" becomes "hello world".
        container.Bind<string>().ToInstance("hello");
        container.RegisterExtension<CommanderContainerExtension>().Init();
        var dispatcher = (CommandDispatcher)container.GetCommandDispatcher();
        dispatcher.RegisterCommand(typeof(Greet));
        return dispatcher;
    }

    private sealed class Worker : IUpdatable, ILateUpdatable, IFixedUpdatable, IPausable, IQuitable, IDisposable
    {
        private readonly List<string> calls = [];

        public void Update() => calls.Add("update");

        public void LateFrameUpdate() => calls.Add("late");

        public void FixedStepUpdate() => calls.Add("fixed");

        public void OnPauseChanged(bool isPaused) => calls.Add("pause");

        public void OnQuitting() => calls.Add("quit");

        public void Dispose() => calls.Add("dispose");

        /// <summary>
        /// Hands out the calls noted since the last Take and clears them, so each check covers just
        /// its own step.
        /// </summary>
        public string Take()
        {
            var text = string.Join(' ', calls);
            calls.Clear();
            return text;
        }
    }

    private sealed class Host : IDisposable
    {
        public Action? Ends { get; set; }

        public int Count { get; private set; }

        public void Dispose()
        {
            // Ends runs on the first call alone, so a repeated dispose shows up as a higher count
            // and not as endless recursion.
            if (++Count == 1)
            {
                Ends!();
            }
        }
    }

    private sealed class Greet : Command, IUpdatable
    {
        /// <summary>
        /// Lets a test act from inside the update, as the self-release case does.
        /// </summary>
        public event Action? Updated;

        [Inject]
        public string? Word { get; set; }

        public string? Said { get; private set; }

        public int Updates { get; private set; }

        public void Update()
        {
            Updates++;
            Updated?.Invoke();
        }

        /// <summary>
        /// Reads parameters[0], so a dispatch of Greet needs at least one parameter.
        /// </summary>
        public override void Execute(params object[] parameters)
        {
            Said = $"{Word} {parameters[0]}";
            // Set on each run, before the possible throw, so a pooled command does not carry over
            // the "stay" of an earlier run.
            KeepAlive = parameters[0] is "stay";
            if (parameters[0] is "fail")
            {
                throw new NotSupportedException();
            }
        }
    }

    private sealed class CommandContext : ContextRoot
    {
        protected override void SetupContainers() =>
            AddContainer(new InjectionContainer("commands")).RegisterExtension<CommanderContainerExtension>();

        protected override void Init() =>
            ((CommandDispatcher)GetContainerByIdentifier("commands").GetCommandDispatcher()).RegisterCommand(typeof(Ring));

        /// <summary>
        /// Registers Ring on enabling, before the test runs its first frame. The "commands"
        /// container must exist by then.
        /// </summary>
        protected override void OnEnable() => Init();
    }
}

internal abstract class Command : ICommand
{
    public ICommandDispatcher? Dispatcher { get; set; }

    public string? LastTag { get; private set; }

    public string Tag
    {
        set => LastTag = value;
    }

    public bool Running { get; set; }

    public bool KeepAlive { get; set; }

    public virtual bool Singleton => false;

    public int PreloadPoolSize => 1;

    public int MaxPoolSize => 2;

    public abstract void Execute(params object[] parameters);
}

internal sealed class Ring : Command
{
    /// <summary>
    /// Counted per thread, so dispatches on other threads do not show. Nothing resets it: a second
    /// test that dispatches Ring on the same thread would upset the check for 0.
    /// </summary>
    [ThreadStatic]
    private static int count;

    public static int Count => count;

    public override bool Singleton => true;

    public override void Execute(params object[] parameters) => count++;
}
