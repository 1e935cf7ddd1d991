/*
 * Covers flow logic that finds controls by name and follows them while its state is active. Add
 * puts a control and its connector on a child of the screen, Register makes the connectors known
 * to the shared state, and Enter attaches a logic to that state and enters it. The order matters:
 * a logic entered before Register finds no connectors and logs an error.
 */
using Orvane.Flow;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Flow;

public sealed class ControlLogicTests : FlowFixture
{
    private readonly SceneObject screen;
    private readonly State state;

    public ControlLogicTests()
    {
        screen = new SceneObject("screen");
        state = new State("screen", 0, 0, false, null, new StateMachineContext(null, null), null);
    }

    [Fact]
    public void FollowersOfSlidersAndFieldsHearThemWhileTheirStateIsActive()
    {
        var slider = Add<Slider, FlowSliderConnector>("speed");
        var field = Add<TextField, FlowInputFieldConnector>("name");
        Register();
        var speed = new Speed { SliderName = "speed" };
        var name = new Name { InputFieldName = "name" };
        Enter(speed);
        Enter(name);
        slider.Value = 0.5f;
        field.Text = "Ziggy";
        // After leaving, the logic must no longer listen, so 0.7 and "Pip" may not replace the
        // values heard before.
        speed.StateExit(null);
        name.StateExit(null);
        slider.Value = 0.7f;
        field.Text = "Pip";
        Assert.Equal((0.5f, "Ziggy"), (speed.Value, name.Value));
    }

    [Fact]
    public void MissingControlsAreNamed()
    {
        // Nothing is registered yet, which gives the first message; later a connector is there but
        // none named Play, which gives the second. Both are logged and not thrown.
        Enter(new FlowButtonLogic { ButtonName = "Play" });
        Add<Button, FlowButtonConnector>("Quit");
        Register();
        Enter(new FlowButtonLogic { ButtonName = "Play" });
        Assert.Collection(
            TakeErrors(),
            error => Assert.StartsWith("State mapped to FlowButtonConnector, but cannot find any!", error),
            error => Assert.Equal("State mapped to button Play cannot find button!", error));
    }

    [Fact]
    public void AnAnimationStateLeavesWhenTheClipHasEnded()
    {
        var player = Add<ClipPlayer, FlowAnimationConnector>("Animation");
        // The constant curve puts x at 3 from the start, so the position shows that the clip is
        // applied while it still runs.
        player.Clip = new AnimationClip { Length = 0.1f, Tracks = [new ClipTrack { Property = "x", Curve = Curve.Constant(3) }] };
        Register();
        // This test needs a state of its own, as it reads the directive that the logic leaves on
        // it.
        var owner = new State("wait", new FlowGraph("wait").Description, null, new StateMachineContext(null, null), state);
        var logic = new FlowAnimationPlayer();
        logic.StateAttached(owner);
        logic.StateEnter(0);
        Assert.True(player.IsPlaying);
        RunFrames(2);
        logic.StateUpdate();
        Assert.Equal(3, player.Transform.LocalPosition.X);
        // The clip is still running, so the update must not ask to leave.
        Assert.Null(owner.PendingDirective);
        RunFrames(10);
        // It is the update that notices the end of the clip and asks for the exit; the frames
        // alone do not.
        logic.StateUpdate();
        Assert.Equal(State.Directive.Exit, owner.PendingDirective);
    }

    private TControl Add<TControl, TConnector>(string name)
        where TControl : Behaviour, new()
        where TConnector : DynamicDataAutoRegisteredBehaviour, new()
    {
        // The object's name is what a logic searches for, as with SliderName or ButtonName, so
        // both parts sit on the same object.
        var home = RectTransform.Create(name, screen).Owner;
        home.Add<TConnector>();
        return home.Add<TControl>();
    }

    private void Register()
    {
        var register = screen.Add<DynamicDataAutoRegister>();
        // Set before StateAttached, so that attaching collects the connectors present by then.
        // Controls therefore have to be added before Register is called.
        register.RefreshEntitiesOnStateAttached = true;
        register.StateAttached(state);
        register.StateEnter(0);
    }

    private void Enter(StateLogic logic)
    {
        logic.StateAttached(state);
        logic.StateEnter(0);
    }

    private sealed class Speed : FlowSliderLogic
    {
        public float Value { get; private set; }

        /// <summary>
        /// Keeps the last value heard, so a change that arrives after the exit would show up in the
        /// assertion.
        /// </summary>
        protected override void OnValueChanged(float value) => Value = value;
    }

    private sealed class Name : FlowInputFieldLogic
    {
        public string Value { get; private set; } = "";

        protected override void OnValueChanged(string value) => Value = value;

        /// <summary>
        /// Left empty so that Value can come from OnValueChanged alone.
        /// </summary>
        protected override void OnEndEdit(string value)
        {
        }
    }
}
