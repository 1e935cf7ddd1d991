using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <inheritdoc cref="IHcSession"/>
/// <param name="systemOrder">
/// The published order of the session's systems, for where their own declarations leave it open. Without one, that of the
/// framework's systems.
/// </param>
public sealed partial class HcSession(IReadOnlyList<Type>? systemOrder = null) : IHcSession
{
    private const string NotInitialised = "Halcyon Session is not initialised";

    private static int nextSessionIndex;

    private readonly HcAssetManager assetManager = new();
    private LoadState loadState;
    private World? simulationWorld;
    private HcWorldModifyContext? halcyonWorldModifyContext;
    private HcEnginePlayerLoopEntry? playerLoopEntry;

    public event Action<HcAssetLoadFailure>? AssetLoadFailed
    {
        add => assetManager.LoadFailed += value;
        remove => assetManager.LoadFailed -= value;
    }

    private enum LoadState
    {
        Uninitialized,
        Running,
        Disposing,
        Disposed,
    }

    public string SessionName { get; private set; } = "";

    public int SessionIndex { get; private set; }

    public IHcAssetManager AssetManager => assetManager;

    public bool IsInitialised => loadState == LoadState.Running;

    public bool IsDisposed => loadState == LoadState.Disposed;

    public World SimulationWorld => simulationWorld ?? throw new InvalidOperationException(NotInitialised);

    public EntityManager EntityManager => SimulationWorld.Entities;

    public void Initialise(string sessionName)
    {
        SessionName = sessionName;
        if (loadState != LoadState.Uninitialized)
        {
            EngineLog.Error(IsInitialised
                ? "Halcyon session is already initialized"
                : "Halcyon session has been disposed, create a new HcSession object to start a new session");
            return;
        }

        SessionIndex = Interlocked.Increment(ref nextSessionIndex) - 1;
        simulationWorld = new World($"{sessionName} [{SessionIndex}]", systemOrder ?? HcSystemOrder.Framework);
        playerLoopEntry = HcEnginePlayerLoop.RegisterHalcyonSession(this, UpdateInternal, LateDisposeInternal);
        halcyonWorldModifyContext = new HcWorldModifyContext(simulationWorld);
        RequestFrameworkSystems(halcyonWorldModifyContext);
        CreateTime();
        RegisterLoaders(Runtime.Current.Content, simulationWorld);
        Runtime.Current.Ending += EndWithEngine;
        loadState = LoadState.Running;
        EngineLog.Info("Halcyon Session Initialised.");
    }

    public void Dispose()
    {
        if (loadState != LoadState.Running)
        {
            EngineLog.Error(loadState == LoadState.Uninitialized
                ? "You're trying to dispose a Halcyon session that hasn't been initialised"
                : "You're trying to dispose a Halcyon session that has already been told to dispose");
            return;
        }

        EngineLog.Info("Disposing Halcyon Session...");
        EndContent(DestroyAllPlayers);
        EndContent(DestroyAllObservers);
        EndContent(RemoveAllSessionStates);
        EndContent(assetManager.ReleaseAllAssets);
        loadState = LoadState.Disposing;
    }

    /// <summary>After the last frame nobody would end the world any more, and others would wait for somebody who has gone.</summary>
    private void EndWithEngine()
    {
        if (IsInitialised)
        {
            Dispose();
        }

        LateDisposeInternal();
    }

    private static void EndContent(Action end)
    {
        try
        {
            end();
        }
        catch (Exception exception)
        {
            // What is left must still be torn down, or its world would never end.
            EngineLog.Error("Some of the content of a Halcyon session failed to end.", exception);
        }
    }

    private void RequestFrameworkSystems(HcWorldModifyContext context)
    {
        context.RequestSystem<HalcyonGroup>().Session = this;
        context.RequestSystem<HcPreSimGroup>();
        context.RequestSystem<HcFixedSimGroup>();
        context.RequestSystem<HcPreFixedStepGroup>();
        context.RequestSystem<HcFixedStepGroup>();
        context.RequestSystem<HcPostFixedStepGroup>();
        context.RequestSystem<HcPostFixedStepEcbs>();
        context.RequestSystem<HcPostSimGroup>();
        context.RequestSystem<HcPlayerInputSystem>();
    }

    /// <summary>Runs once a frame, before the systems.</summary>
    private void UpdateInternal()
    {
        if (!IsInitialised)
        {
            return;
        }

        preEcsUpdateCallback?.Invoke();
        assetManager.Update();
        if (!assetManager.BlockSimulation)
        {
            ExecuteWorldModifiers();
        }
    }

    /// <summary>Ends the world after everybody has seen the frame in which the session was disposed.</summary>
    private void LateDisposeInternal()
    {
        if (loadState != LoadState.Disposing)
        {
            return;
        }

        Runtime.Current.Ending -= EndWithEngine;
        HcEnginePlayerLoop.UnregisterHalcyonSession(playerLoopEntry!);
        simulationWorld!.Dispose();
        EngineLog.Info("Halcyon Session Destroyed");
        loadState = LoadState.Disposed;
    }

    /// <summary>Guards what adds content, which only a running session takes.</summary>
    private void RequireRunning()
    {
        if (!IsInitialised)
        {
            throw new InvalidOperationException(NotInitialised);
        }
    }

    /// <summary>Guards what takes content away, which also a session that is being disposed allows.</summary>
    private void RequireRunningOrDisposing()
    {
        if (loadState is not (LoadState.Running or LoadState.Disposing))
        {
            throw new InvalidOperationException(NotInitialised);
        }
    }
}
