using System.Collections;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Scenes;

/// <summary>
/// A part of a scene object that lives in frames. An object that is switched off, or outside all scenes, calls none of these
/// hooks; the first time it is switched on, all its behaviours wake up before the first of them is enabled.
/// </summary>
/// <remarks>Public fields and properties that anybody may set are what a content file can write and what copies share.</remarks>
public abstract class Behaviour
{
    private bool enabled = true;
    private bool isAwake;
    private bool isDestroyed;

    public SceneObject Owner { get; private set; } = null!;

    public Transform Transform => Owner.Transform;

    /// <summary>Whether the behaviour itself is switched on. Its routines go on without it; they stop with the object.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (Owner is { IsActiveInScene: true } && isAwake)
            {
                FollowActivity();
            }
        }
    }

    public bool IsAlive => !isDestroyed && Owner.IsAlive;

    /// <summary>Whether the behaviour takes part in frames.</summary>
    public bool IsRunning { get; private set; }

    internal bool HasStarted { get; private set; }

    internal BehaviourHooks Hooks { get; private set; } = null!;

    /// <summary>Its seats in the lists of the frame hooks, a bit each.</summary>
    internal int Seats { get; set; }

    public T? Get<T>()
        where T : class => Owner.Get<T>();

    /// <summary>
    /// Runs steps, one a frame, until they end, or until the object is switched off or destroyed. The first step runs now.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Owner.StartRoutine(steps, this);

    public void StopRoutine(Routine? routine) => routine?.Stop();

    /// <summary>Takes the behaviour off its object.</summary>
    public void Destroy()
    {
        if (isDestroyed)
        {
            return;
        }

        isDestroyed = true;
        if (Owner.Scene is null)
        {
            Owner.Remove(this);
        }
        else
        {
            Runtime.Current.Scenes.TakeApartLater(this);
        }
    }

    /// <summary>Once, inside the call that first switches the object on or makes it.</summary>
    protected virtual void OnAwake()
    {
    }

    protected virtual void OnEnable()
    {
    }

    /// <summary>Once, before the first frame hook.</summary>
    protected virtual void OnStart()
    {
    }

    /// <summary>Zero or more times a frame, each standing for the same span: <see cref="Loop.FrameTime.FixedDeltaTime"/>.</summary>
    protected virtual void OnFixedUpdate()
    {
    }

    protected virtual void OnUpdate()
    {
    }

    protected virtual void OnLateUpdate()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Once, at the end of the frame in which it was destroyed; only if it was ever awake.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>The program's window got or lost the player's attention.</summary>
    protected virtual void OnFocusChanged(bool hasFocus)
    {
    }

    /// <summary>The system stopped the program for a while, or lets it go on.</summary>
    protected virtual void OnPauseChanged(bool isPaused)
    {
    }

    /// <summary>The program ends; scenes are still whole.</summary>
    protected virtual void OnQuit()
    {
    }

    internal static void FixedUpdate(Behaviour behaviour) => behaviour.OnFixedUpdate();

    internal static void Update(Behaviour behaviour) => behaviour.OnUpdate();

    internal static void LateUpdate(Behaviour behaviour) => behaviour.OnLateUpdate();

    internal static void Quit(Behaviour behaviour) => behaviour.OnQuit();

    internal void TellFocus(bool hasFocus) => Call(behaviour => behaviour.OnFocusChanged(hasFocus), nameof(OnFocusChanged));

    internal void TellPause(bool isPaused) => Call(behaviour => behaviour.OnPauseChanged(isPaused), nameof(OnPauseChanged));

    internal void Attach(SceneObject owner)
    {
        Owner = owner;
        Hooks = BehaviourHooks.Of(GetType());
    }

    internal void WakeUp()
    {
        if (!isAwake && IsAlive && Owner.IsActiveInScene)
        {
            isAwake = true;
            Call(static behaviour => behaviour.OnAwake(), nameof(OnAwake));
            if (Hooks.IsWatched)
            {
                DebugGUI.Watch(this);
            }
        }
    }

    /// <summary>Enables or disables the behaviour as its object and its own switch say.</summary>
    internal void FollowActivity()
    {
        var run = enabled && isAwake && IsAlive && Owner.IsActiveInScene;
        if (run == IsRunning)
        {
            return;
        }

        IsRunning = run;
        if (run)
        {
            Call(static behaviour => behaviour.OnEnable(), nameof(OnEnable));
            if (IsRunning)
            {
                Runtime.Current.Scenes.Join(this);
            }
        }
        else
        {
            Call(static behaviour => behaviour.OnDisable(), nameof(OnDisable));
        }
    }

    internal void Start()
    {
        HasStarted = true;
        Call(static behaviour => behaviour.OnStart(), nameof(OnStart));
    }

    internal void TakeApart()
    {
        isDestroyed = true;
        if (IsRunning)
        {
            IsRunning = false;
            Call(static behaviour => behaviour.OnDisable(), nameof(OnDisable));
        }

        if (isAwake)
        {
            isAwake = false;
            Call(static behaviour => behaviour.OnDestroy(), nameof(OnDestroy));
        }
    }

    /// <summary>Tells the behaviour, as what it also is, some news.</summary>
    internal void Tell<TListener, TNews>(TListener listener, TNews news, Action<TListener, TNews> call)
    {
        try
        {
            call(listener, news);
        }
        catch (Exception exception)
        {
            EngineLog.Uncaught($"{GetType().Name} on '{Owner.Path}' failed as {typeof(TListener).Name}.", exception);
        }
    }

    /// <summary>One broken behaviour must not stop the others.</summary>
    internal void Call(Action<Behaviour> hook, string name)
    {
        try
        {
            hook(this);
        }
        catch (Exception exception)
        {
            EngineLog.Uncaught($"{GetType().Name} on '{Owner.Path}' failed in {name}.", exception);
        }
    }
}
