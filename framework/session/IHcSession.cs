using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>
/// One running simulation: a world of entities that steps at a fixed rate, the states that fill it with content, and its
/// players. Disposing it destroys players, observers and states and releases all assets at once; the world ends with the frame.
/// Used from the thread of the frame loop only.
/// </summary>
public interface IHcSession : IDisposable
{
    /// <summary>Tells that content could not be loaded. While a load that others wait for has failed, the session is stuck.</summary>
    event Action<HcAssetLoadFailure>? AssetLoadFailed;

    string SessionName { get; }

    /// <summary>The number of this session among all that this process has started.</summary>
    int SessionIndex { get; }

    /// <summary>Everybody who watches, players included.</summary>
    IReadOnlyList<IHcObserver> Observers { get; }

    IReadOnlyList<IHcPlayer> Players { get; }

    IHcAssetManager AssetManager { get; }

    /// <summary>Whether the session runs: it is initialised and nobody has disposed it yet.</summary>
    bool IsInitialised { get; }

    /// <summary>Whether everything is gone, which is so at the end of the frame in which the session was disposed.</summary>
    bool IsDisposed { get; }

    EntityManager EntityManager { get; }

    World SimulationWorld { get; }

    /// <summary>The first state that was added as a T or as something that is a T.</summary>
    T? GetSessionState<T>() where T : class;

    /// <summary>Adds the one state of type T and initialises it.</summary>
    void AddSessionState<T>(T state) where T : class, IHcSessionState;

    T CreateAndAddSessionState<T>() where T : class, IHcSessionState, new();

    T CreateAndAddSessionState<T>(IHcSessionStateFactory factory) where T : class, IHcSessionState;

    /// <summary>Removes and destroys the state that was added as exactly T, if there is one.</summary>
    void RemoveSessionState<T>() where T : class, IHcSessionState;

    void RegisterObserverArchetype(string key, HcObserverArchetype archetype);

    void UnregisterObserverArchetype(string key);

    HcObserverArchetype? GetObserverArchetype(string key);

    void RegisterPlayerArchetype(string key, HcPlayerArchetype archetype);

    void UnregisterPlayerArchetype(string key);

    HcPlayerArchetype? GetPlayerArchetype(string key);

    IHcObserver CreateObserver(string key);

    void DestroyObserver(IHcObserver observer);

    /// <summary>Destroys all observers that are not players.</summary>
    void DestroyAllObservers();

    /// <summary>Creates a player with an entity and an id, and with the states of the archetype if a key is given.</summary>
    IHcPlayer CreatePlayer(string? key = null);

    /// <summary>Replaces all states of a player by those of another archetype. The player keeps its entity and its id.</summary>
    void ConvertPlayerTo(IHcPlayer player, string key);

    void DestroyPlayer(IHcPlayer player);

    void DestroyAllPlayers();

    IHcPlayer? GetPlayerForEntity(Entity entity);

    /// <summary>The player's entity, or the null entity for a player of another session.</summary>
    Entity GetPlayerEntity(IHcPlayer player);

    /// <summary>The player's id, or -1 for a player of another session.</summary>
    int GetPlayerId(IHcPlayer player);

    IHcPlayer? GetPlayerWithId(int id);

    Entity GetPlayerEntityWithId(int id);

    /// <summary>Lets the sampler fill the player's T at the start of every fixed step, in place of an earlier sampler.</summary>
    void RegisterPlayerInputSampler<T>(IHcPlayer player, IHcPlayerInputSampler<T> sampler) where T : struct, IComponent;

    /// <summary>Takes the sampler and the T from the player.</summary>
    void UnregisterPlayerInputSampler<T>(IHcPlayer player) where T : struct, IComponent;

    void UnregisterAllInputSamplersForPlayer(IHcPlayer player);

    /// <summary>
    /// Queues a change of the world's systems. It is made at the start of a frame in which no asset holds the simulation back.
    /// </summary>
    void QueueWorldModifier(IHcWorldModifier modifier, Action<IHcWorldModifier>? completedCallback = null);

    /// <inheritdoc cref="QueueWorldModifier(IHcWorldModifier, Action{IHcWorldModifier}?)"/>
    void QueueWorldModifier(Action<IHcSession, IHcWorldModifyContext> action, Action<IHcWorldModifier>? completedCallback = null);

    void AddPreEcsUpdateCallback(PreEcsUpdateCallback callback);

    void RemovePreEcsUpdateCallback(PreEcsUpdateCallback callback);

    void AddPreFixedStepCallback(PreFixedStepCallback callback);

    void RemovePreFixedStepCallback(PreFixedStepCallback callback);

    void AddPostFixedStepCallback(PostFixedStepCallback callback);

    void RemovePostFixedStepCallback(PostFixedStepCallback callback);

    void AddPostFinalFixedStepCallback(PostFinalFixedStepCallback callback);

    void RemovePostFinalFixedStepCallback(PostFinalFixedStepCallback callback);

    void AddPostEcsUpdateCallback(PostEcsUpdateCallback callback);

    void RemovePostEcsUpdateCallback(PostEcsUpdateCallback callback);

    void SetFixedDeltaTime(float fixedDeltaTime);

    void SetMaxFixedUpdatesPerFrame(int maxUpdatesPerFrame);

    void SetTimeScale(float timeScale);

    void SetTimeSettings(float fixedDeltaTime, int maxUpdatesPerFrame, float timeScale);

    HcTime GetTimeComponent();

    /// <summary>Creates the world and hooks the session into the frame loop.</summary>
    void Initialise(string sessionName);
}
