/*
 * Extends the observer's factories with a second list for player states. Applying and copying both
 * handle the inherited list first, then this one.
 */
namespace Zell.Halcyon.Session;

/// <summary>Says which states a new player gets: first those of an observer, then those of a player.</summary>
public sealed class HcPlayerArchetype : HcObserverArchetype
{
    private OrderedDictionary<Type, IHcPlayerStateFactory> playerStateFactories = [];

    public void AddPlayerStateFactory<T>(IHcPlayerStateFactory factory) where T : class, IHcPlayerState =>
        playerStateFactories.Add(typeof(T), factory);

    public void AddPlayerStateFactory<T, TFactory>() where T : class, IHcPlayerState where TFactory : IHcPlayerStateFactory, new() =>
        AddPlayerStateFactory<T>(new TFactory());

    public void AddPlayerStateFactory<T>(Func<T> func) where T : class, IHcPlayerState =>
        AddPlayerStateFactory<T>(new PlayerStateDelegateFactory(func));

    public void RemovePlayerStateFactory<T>() where T : class, IHcPlayerState => playerStateFactories.Remove(typeof(T));

    /// <summary>Gives the player the states that it lacks.</summary>
    public void ApplyToPlayer(IHcSession session, IHcPlayer player)
    {
        // Observer states come first, so a player state can already find them in its InitState.
        ApplyToObserver(session, player);
        foreach (var (type, factory) in playerStateFactories)
        {
            // With factories for A and B and a player who has A, only B is created.
            if (player.GetPlayerState(type) is null)
            {
                player.AddPlayerState(session, factory.Create());
            }
        }
    }

    /// <summary>
    /// An overload, not an override: called through a HcObserverArchetype variable, or with an
    /// argument of that type, the base method runs and the player factories stay as they were.
    /// </summary>
    public void CopyFrom(HcPlayerArchetype archetype)
    {
        base.CopyFrom(archetype);
        playerStateFactories = new(archetype.playerStateFactories);
    }

    private sealed class PlayerStateDelegateFactory(Func<IHcPlayerState> func) : IHcPlayerStateFactory
    {
        public IHcPlayerState Create() => func();
    }
}
