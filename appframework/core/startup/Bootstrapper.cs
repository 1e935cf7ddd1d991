using System.Collections;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>
/// Starts the program: carries out a list of steps one after another and stops at the first that fails. When the program ends it
/// undoes them in the opposite order.
/// </summary>
public sealed class Bootstrapper : Behaviour
{
    private static readonly Log<Bootstrapper> Log = new();
    private static readonly SingleBehaviour<Bootstrapper> Single = new();
    private static readonly PerEngine<Listeners> Shared = new();

    private readonly Dictionary<Type, StartupInitializer> initializersMap = [];
    private string? faultInList;
    private bool isInitialized;
    private bool isDuplicate;

    /// <summary>All steps have ended well. Who comes later is not called: ask <see cref="IsInitialized"/> first.</summary>
    public static event Action OnInitialized
    {
        add => Shared.Value.Initialized += value;
        remove => Shared.Value.Initialized -= value;
    }

    /// <summary>A step has failed; the log says which and why.</summary>
    public static event Action OnInitializationError
    {
        add => Shared.Value.InitializationError += value;
        remove => Shared.Value.InitializationError -= value;
    }

    /// <summary>The steps can be found by their class; none of them has run.</summary>
    public static event Action OnInitializersMapReady
    {
        add => Shared.Value.InitializersMapReady += value;
        remove => Shared.Value.InitializersMapReady -= value;
    }

    public static Bootstrapper? Instance => Single.Instance;

    public static bool IsInitialized => Instance is { isInitialized: true };

    /// <summary>The steps in their order, one of each class.</summary>
    public List<StartupInitializer> Initializers { get; set; } = [];

    /// <summary>The step of exactly that class, or none.</summary>
    public T? GetInitializer<T>()
        where T : StartupInitializer => initializersMap.GetValueOrDefault(typeof(T)) as T;

    protected override void OnAwake()
    {
        isDuplicate = Instance is not null;
        if (isDuplicate)
        {
            Owner.Destroy();
            return;
        }

        Single.Instance = this;
        Owner.MoveTo(Runtime.Current.Scenes.Lasting);
        BuildMap();
        Shared.Value.InitializersMapReady?.Invoke();
        StartRoutine(Run());
    }

    protected override void OnDestroy()
    {
        if (isDuplicate)
        {
            return;
        }

        for (var i = Initializers.Count - 1; i >= 0; i--)
        {
            if (Initializers[i] is { } initializer && (initializer.IsInitialized || initializer.HasFailedToInitialize))
            {
                Undo(initializer);
            }
        }

        initializersMap.Clear();
        isInitialized = false;
    }

    private static void Undo(StartupInitializer initializer)
    {
        try
        {
            initializer.WillDestroyInstance();
            initializer.Destroy();
            initializer.DestroyedInstance();
        }
        catch (Exception exception)
        {
            Log.Error(exception, "The start-up step", initializer.GetType().Name, "can't be undone.");
        }
    }

    private void BuildMap()
    {
        foreach (var initializer in Initializers)
        {
            if (initializer is null)
            {
                faultInList = "The list of start-up steps has an empty place.";
            }
            else if (!initializersMap.TryAdd(initializer.GetType(), initializer))
            {
                faultInList = $"The start-up step {initializer.GetType().Name} is in the list twice.";
            }
        }
    }

    private IEnumerator Run()
    {
        var error = faultInList;
        for (var i = 0; i < Initializers.Count && error is null; i++)
        {
            var initializer = Initializers[i];
            void NoteError(string message) => error = $"The start-up step {initializer.GetType().Name} failed: {message}";

            initializer.OnInitializationError += NoteError;
            yield return Begin(initializer);
            initializer.OnInitializationError -= NoteError;
            if (error is null)
            {
                initializer.InitializedInstance();
            }
        }

        if (error is null)
        {
            isInitialized = true;
            Shared.Value.Initialized?.Invoke();
            yield break;
        }

        // The first step runs inside the wake-up, when nobody listens yet.
        yield return null;
        Log.Error(error);
        Shared.Value.InitializationError?.Invoke();
    }

    /// <summary>Begins a step and gives what is left to do. What it throws counts as its error.</summary>
    private static IEnumerator? Begin(StartupInitializer initializer)
    {
        try
        {
            return initializer.Init() is { } routine ? StepRoutineExtensions.Guard(routine, NoteException) : null;
        }
        catch (Exception exception)
        {
            NoteException(exception);
            return null;
        }

        void NoteException(Exception? exception)
        {
            if (exception is not null)
            {
                initializer.NotifyInitializationError(exception.ToString());
            }
        }
    }

    private sealed class Listeners
    {
        public Action? Initialized { get; set; }

        public Action? InitializationError { get; set; }

        public Action? InitializersMapReady { get; set; }
    }
}
