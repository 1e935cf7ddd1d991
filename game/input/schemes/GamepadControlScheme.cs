using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Input;

/// <summary>Driving with a gamepad. Which of its controls does what is content.</summary>
public sealed class GamepadControlScheme : ControlSchemeBehaviour
{
    private const string SteeringAction = "steering";
    private const string ThrottleAction = "throttle";
    private const string JumpAction = "jump";
    private const string SpinXAction = "spinX";
    private const string SpinYAction = "spinY";
    private const string GadgetAction = "gadget";

    private const float SpinThreshold = 0.9f;

    /// <summary>To be crossed: a pad that leans against something must not take the game away from the keyboard.</summary>
    private const float UseThreshold = 0.5f;

    private static readonly string[] ActionNames = [SteeringAction, ThrottleAction, JumpAction, SpinXAction, SpinYAction, GadgetAction];

    public bool brakeOnRelease = true;

    /// <summary>From so many seconds on the jump button jumps; below it the vehicle turns about.</summary>
    public float jumpHoldTime = 0.2f;

    public InputActionMap actions = new();

    private float steering;
    private float throttle;
    private bool gadget;
    private PlayerInputActions inputActions;
    private double jumpTimer;
    private float pushX;
    private float pushY;
    private bool actionsConsumed;

    public GamepadControlScheme()
    {
        foreach (var name in ActionNames)
        {
            actions.Add(name);
        }
    }

    public override float SteeringValue => steering;

    public override float ThrottleValue => throttle;

    public override bool Brake => brakeOnRelease && throttle == 0;

    public override bool Gadget => gadget;

    /// <summary>They stay until the next frame, for everybody who reads them in this one.</summary>
    public override PlayerInputActions Actions
    {
        get
        {
            actionsConsumed = true;
            return inputActions;
        }
    }

    public override bool IsDeviceUsed
    {
        get
        {
            foreach (var gamepad in Runtime.Current.Devices.Gamepads)
            {
                if (IsUsed(gamepad))
                {
                    return true;
                }
            }

            return false;
        }
    }

    public override void Init()
    {
    }

    public override void StartControlScheme()
    {
        base.StartControlScheme();
        inputActions = PlayerInputActions.None;
        actionsConsumed = true;
        actions.Enable();
    }

    public override void ExitControlScheme()
    {
        base.ExitControlScheme();
        actions.Disable();
    }

    public override void UpdateControlScheme(float deltaTime)
    {
        if (actionsConsumed)
        {
            inputActions = PlayerInputActions.None;
        }
    }

    protected override void OnAwake()
    {
        Attach(SteeringAction, ProcessSteering);
        Attach(ThrottleAction, ProcessThrottle);
        Attach(JumpAction, ProcessJumpActions);
        Attach(SpinXAction, ProcessSpinXActions);
        Attach(SpinYAction, ProcessSpinYActions);
        Attach(GadgetAction, ProcessGadget);
    }

    protected override void OnDestroy()
    {
        Detach(SteeringAction, ProcessSteering);
        Detach(ThrottleAction, ProcessThrottle);
        Detach(JumpAction, ProcessJumpActions);
        Detach(SpinXAction, ProcessSpinXActions);
        Detach(SpinYAction, ProcessSpinYActions);
        Detach(GadgetAction, ProcessGadget);
    }

    private void Attach(string name, Action<InputChange> handler)
    {
        if (actions.Find(name) is not { } action)
        {
            EngineLog.Error($"Missing Input Action in GamepadControlScheme : {name}");
            action = actions.Add(name);
        }

        action.Started += handler;
        action.Performed += handler;
        action.Cancelled += handler;
    }

    private void Detach(string name, Action<InputChange> handler)
    {
        if (actions.Find(name) is { } action)
        {
            action.Started -= handler;
            action.Performed -= handler;
            action.Cancelled -= handler;
        }
    }

    private bool IsUsed(Gamepad gamepad)
    {
        foreach (var action in actions.Actions)
        {
            foreach (var binding in action.Bindings)
            {
                if (gamepad.WasPushed(binding.Control, UseThreshold))
                {
                    return true;
                }
            }
        }

        return false;
    }

    private void ProcessSteering(InputChange change) => steering = change.Value;

    private void ProcessThrottle(InputChange change) => throttle = change.Value;

    private void ProcessJumpActions(InputChange change)
    {
        var now = Runtime.Current.Time.Now;
        if (change.Phase == InputPhase.Started)
        {
            jumpTimer = now;
            inputActions = PlayerInputActions.None;
        }
        else if (change.Phase == InputPhase.Cancelled)
        {
            Do(now - jumpTimer < jumpHoldTime ? PlayerInputActions.Turn180 : PlayerInputActions.Jump);
        }
    }

    private void ProcessSpinXActions(InputChange change) => ProcessPush(
        change, ref pushX, PlayerInputActions.Turn90Right | PlayerInputActions.SpinRight, PlayerInputActions.Turn90Left | PlayerInputActions.SpinLeft);

    private void ProcessSpinYActions(InputChange change) =>
        ProcessPush(change, ref pushY, PlayerInputActions.SpinUp, PlayerInputActions.SpinDown);

    /// <summary>A push counts once, however the thumb trembles on its way there and back.</summary>
    /// <param name="change">What the stick does.</param>
    /// <param name="push">The side to which it was pushed last, until it is let go.</param>
    /// <param name="up">What a push to the right or up asks for.</param>
    /// <param name="down">What one to the left or down asks for.</param>
    private void ProcessPush(InputChange change, ref float push, PlayerInputActions up, PlayerInputActions down)
    {
        var (side, strength) = (Scalar.Sign(change.Value), MathF.Abs(change.Value));
        if (strength >= SpinThreshold && side != push)
        {
            push = side;
            Do(side > 0 ? up : down);
        }
        else if (strength < UseThreshold)
        {
            push = 0;
        }
    }

    private void ProcessGadget(InputChange change) => gadget = change.Phase != InputPhase.Cancelled;

    private void Do(PlayerInputActions wanted)
    {
        inputActions = wanted;
        actionsConsumed = false;
    }
}
