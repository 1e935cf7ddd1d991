/*
 * Keeps the session's observers and players and applies archetypes to them by key. A player is an
 * observer too: it stands in the observer list, has a seat with its entity and id, and can be
 * found back from that entity. CreatePlayer enters it in all three collections and EndPlayer takes
 * it out of them, so a change to one must be matched in the others. Operations on many observers
 * or players go on after an error and throw at the end.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Observers, players, and the archetypes that they are made from.</summary>
public sealed partial class HcSession
{
    private readonly Dictionary<string, HcObserverArchetype> observerArchetypes = [];
    private readonly Dictionary<string, HcPlayerArchetype> playerArchetypes = [];
    private readonly List<IHcObserver> observers = [];
    /// <summary>
    /// Keeps the order of joining, which Players shows and the search by id follows.
    /// </summary>
    private readonly OrderedDictionary<IHcPlayer, PlayerSeat> playerSeats = [];
    private readonly Dictionary<Entity, IHcPlayer> entityToPlayerMap = [];
    /// <summary>
    /// Ids given back by DestroyPlayer, reused oldest first before nextPlayerId grows. With players
    /// 1, 2 and 3, destroying 2 and then 1 gives the next three players the ids 2, 1 and 4.
    /// </summary>
    private readonly Queue<int> freePlayerIds = [];
    private int nextPlayerId = 1;

    public IReadOnlyList<IHcObserver> Observers => observers;

    public IReadOnlyList<IHcPlayer> Players => playerSeats.Keys;

    public void RegisterObserverArchetype(string key, HcObserverArchetype archetype)
    {
        RequireRunning();
        observerArchetypes[key] = archetype;
    }

    public void UnregisterObserverArchetype(string key)
    {
        RequireRunningOrDisposing();
        observerArchetypes.Remove(key);
    }

    public HcObserverArchetype? GetObserverArchetype(string key) => observerArchetypes.GetValueOrDefault(key);

    public void RegisterPlayerArchetype(string key, HcPlayerArchetype archetype)
    {
        RequireRunningOrDisposing();
        playerArchetypes[key] = archetype;
    }

    public void UnregisterPlayerArchetype(string key)
    {
        RequireRunningOrDisposing();
        playerArchetypes.Remove(key);
    }

    public HcPlayerArchetype? GetPlayerArchetype(string key) => playerArchetypes.GetValueOrDefault(key);

    public IHcObserver CreateObserver(string key)
    {
        RequireRunning();
        var archetype = GetObserverArchetype(key)
            ?? throw new InvalidOperationException($"Observer Archetype with key \"{key}\" was not found");
        var observer = new HcObserver();
        // Listed before the archetype is applied, so that the archetype's code already finds the
        // observer in Observers.
        observers.Add(observer);
        archetype.ApplyToObserver(this, observer);
        return observer;
    }

    public void DestroyObserver(IHcObserver observer)
    {
        RequireRunningOrDisposing();
        if (observer is IHcPlayer)
        {
            throw new InvalidOperationException("Cannot destroy a player through DestroyObserver()");
        }

        // The observer leaves the list even if removing its states throws; the error still reaches
        // the caller.
        try
        {
            observer.RemoveAllObserverStates(this);
        }
        finally
        {
            observers.Remove(observer);
        }
    }

    public void DestroyAllObservers()
    {
        RequireRunningOrDisposing();
        var failures = new Failures();
        // Walks a copy, because DestroyObserver takes entries out of the list. An observer that
        // fails does not keep the others from being destroyed.
        foreach (var observer in observers.ToArray())
        {
            if (observer is IHcPlayer)
            {
                EngineLog.Warning("Skipping deletion of observer as they are also a player (Use DestroyPlayer())");
            }
            else
            {
                failures.Catch(() => DestroyObserver(observer));
            }
        }

        failures.Throw();
    }

    public IHcPlayer CreatePlayer(string? key = null)
    {
        RequireRunning();
        // Without a key the player gets no archetype. An unknown key throws here, before an entity
        // is made or an id is used up.
        var archetype = key is null
            ? null
            : GetPlayerArchetype(key) ?? throw new InvalidOperationException($"Player Archetype with key \"{key}\" was not found");

        var player = new HcPlayer();
        var seat = new PlayerSeat(EntityManager.Create(), freePlayerIds.TryDequeue(out var id) ? id : nextPlayerId++);
        EntityManager.Add(seat.Entity, new HcSimulationPlayer { id = seat.Id });
        playerSeats.Add(player, seat);
        entityToPlayerMap.Add(seat.Entity, player);
        observers.Add(player);
        // Comes last, so that the archetype can already ask the session for the player's entity
        // and id.
        archetype?.ApplyToPlayer(this, player);
        return player;
    }

    /// <summary>
    /// Keeps the player's entity, id and place in the lists and replaces only its states. The old
    /// ones are removed before the new archetype is applied, so that it does not meet them.
    /// </summary>
    public void ConvertPlayerTo(IHcPlayer player, string key)
    {
        player.RemoveAllPlayerStates(this);
        player.RemoveAllObserverStates(this);
        GetPlayerArchetype(key)?.ApplyToPlayer(this, player);
    }

    public void DestroyPlayer(IHcPlayer player)
    {
        RequireRunningOrDisposing();
        // A player without a seat is passed over, so destroying one again after it is gone does
        // not queue its id twice.
        if (playerSeats.TryGetValue(player, out var seat))
        {
            // Given back before the teardown, so the id is free again even if EndPlayer throws.
            freePlayerIds.Enqueue(seat.Id);
            EndPlayer(player, seat);
        }
    }

    public void DestroyAllPlayers()
    {
        RequireRunningOrDisposing();
        var failures = new Failures();
        // Walks a copy, because EndPlayer removes seats from the dictionary.
        foreach (var (player, seat) in playerSeats.ToArray())
        {
            failures.Catch(() => EndPlayer(player, seat));
        }

        freePlayerIds.Clear();
        failures.Throw();
    }

    public IHcPlayer? GetPlayerForEntity(Entity entity) => entityToPlayerMap.GetValueOrDefault(entity);

    /// <summary>
    /// An unknown player gives a default seat and with it the default entity, which
    /// RequirePlayerEntity tests for.
    /// </summary>
    public Entity GetPlayerEntity(IHcPlayer player) => playerSeats.GetValueOrDefault(player).Entity;

    /// <summary>
    /// Reads the id that the entity carries now, so the result can differ from the seat's id. It is
    /// -1 if the entity has no HcSimulationPlayer.
    /// </summary>
    public int GetPlayerId(IHcPlayer player) => IdOf(GetPlayerEntity(player));

    public IHcPlayer? GetPlayerWithId(int id) => GetPlayerForEntity(GetPlayerEntityWithId(id));

    public Entity GetPlayerEntityWithId(int id)
    {
        // Searches by the id on the entity, which can change outside this class, so a map keyed by
        // the seat's id would not do. The first match in joining order wins.
        for (var index = 0; index < playerSeats.Count; index++)
        {
            var entity = playerSeats.GetAt(index).Value.Entity;
            if (IdOf(entity) == id)
            {
                return entity;
            }
        }

        return Entity.Null;
    }

    private int IdOf(Entity playerEntity) =>
        EntityManager.TryRead<HcSimulationPlayer>(playerEntity, out var player) ? player.id : -1;

    private void EndPlayer(IHcPlayer player, PlayerSeat seat)
    {
        // Find gives null where the world has no input system, and then there are no samplers to
        // remove.
        SimulationWorld.Find<HcPlayerInputSystem>()?.RemoveAllInputSamplers(seat.Entity);
        EntityManager.Destroy(seat.Entity);
        // Errors from the states are held back until the player is out of all collections, then
        // thrown. While the states are being removed, the session can still look the player up.
        var failures = new Failures();
        failures.Catch(() => player.RemoveAllObserverStates(this));
        failures.Catch(() => player.RemoveAllPlayerStates(this));
        playerSeats.Remove(player);
        entityToPlayerMap.Remove(seat.Entity);
        observers.Remove(player);
        failures.Throw();
    }

    /// <param name="Entity">The player's entity.</param>
    /// <param name="Id">The id that the session gave. The entity may carry another one, given by a server.</param>
    private readonly record struct PlayerSeat(Entity Entity, int Id);
}
