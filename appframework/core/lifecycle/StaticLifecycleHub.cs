using System.Collections;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>
/// Lends plain objects what only behaviours have: step routines and the callbacks of the frame. There is one for the whole
/// program. Events whose names begin with Weak don't keep their listeners alive.
/// </summary>
public sealed class StaticLifecycleHub : Behaviour, IStaticLifecycleHub
{
    private static readonly SingleBehaviour<StaticLifecycleHub> Single = new();

    private readonly Signal update = new();
    private readonly Signal fixedUpdate = new();
    private readonly Signal lateUpdate = new();
    private readonly Signal<bool> applicationFocus = new();
    private readonly Signal<bool> applicationPause = new();
    private readonly Signal applicationQuit = new();

    /// <summary>Each frame.</summary>
    public event Action UpdateSignal
    {
        add => update.AddListener(value);
        remove => update.RemoveListener(value);
    }

    public event Action WeakUpdateSignal
    {
        add => update.AddWeakListener(value);
        remove => update.RemoveWeakListener(value);
    }

    /// <summary>Each fixed step.</summary>
    public event Action FixedUpdateSignal
    {
        add => fixedUpdate.AddListener(value);
        remove => fixedUpdate.RemoveListener(value);
    }

    public event Action WeakFixedUpdateSignal
    {
        add => fixedUpdate.AddWeakListener(value);
        remove => fixedUpdate.RemoveWeakListener(value);
    }

    /// <summary>After the updates of each frame.</summary>
    public event Action LateUpdateSignal
    {
        add => lateUpdate.AddListener(value);
        remove => lateUpdate.RemoveListener(value);
    }

    public event Action WeakLateUpdateSignal
    {
        add => lateUpdate.AddWeakListener(value);
        remove => lateUpdate.RemoveWeakListener(value);
    }

    /// <summary>The program got (true) or lost the player's attention.</summary>
    public event Action<bool> ApplicationFocusSignal
    {
        add => applicationFocus.AddListener(value);
        remove => applicationFocus.RemoveListener(value);
    }

    public event Action<bool> WeakApplicationFocusSignal
    {
        add => applicationFocus.AddWeakListener(value);
        remove => applicationFocus.RemoveWeakListener(value);
    }

    /// <summary>The system stopped the program (true) or lets it go on.</summary>
    public event Action<bool> ApplicationPauseSignal
    {
        add => applicationPause.AddListener(value);
        remove => applicationPause.RemoveListener(value);
    }

    public event Action<bool> WeakApplicationPauseSignal
    {
        add => applicationPause.AddWeakListener(value);
        remove => applicationPause.RemoveWeakListener(value);
    }

    /// <summary>Once, when the program ends.</summary>
    public event Action ApplicationQuitSignal
    {
        add => applicationQuit.AddListener(value);
        remove => applicationQuit.RemoveListener(value);
    }

    public event Action WeakApplicationQuitSignal
    {
        add => applicationQuit.AddWeakListener(value);
        remove => applicationQuit.RemoveWeakListener(value);
    }

    /// <summary>The hub of this program, made when it is first needed.</summary>
    public static IStaticLifecycleHub GetInstance() => Single.GetOrCreate("StaticObject");

    public Routine? StartStepRoutine(IEnumerator routine) => IsAlive ? StartRoutine(routine) : null;

    public void StopStepRoutine(Routine? handle)
    {
        if (IsAlive)
        {
            StopRoutine(handle);
        }
    }

    /// <inheritdoc cref="StepRoutineExtensions.StartSafeStepRoutine"/>
    public Routine? StartSafeStepRoutine(IEnumerator routine, Action<Exception?>? onFinish) =>
        IsAlive ? StepRoutineExtensions.StartSafeStepRoutine(this, routine, onFinish) : null;

    protected override void OnUpdate() => update.Emit();

    protected override void OnFixedUpdate() => fixedUpdate.Emit();

    protected override void OnLateUpdate() => lateUpdate.Emit();

    protected override void OnFocusChanged(bool hasFocus) => applicationFocus.Emit(hasFocus);

    protected override void OnPauseChanged(bool isPaused) => applicationPause.Emit(isPaused);

    protected override void OnQuit() => applicationQuit.Emit();

    protected override void OnDestroy()
    {
        update.Reset();
        fixedUpdate.Reset();
        lateUpdate.Reset();
        applicationFocus.Reset();
        applicationPause.Reset();
        applicationQuit.Reset();
    }
}
