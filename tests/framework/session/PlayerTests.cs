/*
 * Checks the lives of players and observers: their ids, the states that archetypes give them, and
 * what remains when they leave. A player is also an observer, so he shows up in both lists and can
 * hold both kinds of state. The states made by the Archetype helper write to one list, from which
 * the tests read who started and ended, and when. Other states fail or look at the session while
 * they end, to show that leaving is completed all the same.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class PlayerTests : SessionFixture
{
    /// <summary>
    /// Shared by the states from Archetype. xUnit makes a new instance of the class for each test,
    /// so it starts empty.
    /// </summary>
    private readonly List<string> order = [];

    [Fact]
    public void FreedIdsAreGivenAgainInTheOrderInWhichTheyWereFreed()
    {
        var (a, b) = (Session.CreatePlayer(), Session.CreatePlayer());
        Session.CreatePlayer();

        // A server gives players ids of its own; the session frees the one that it gave.
        Entities.Write<HcSimulationPlayer>(Session.GetPlayerEntity(b)).id = 77;
        Assert.Same(b, Session.GetPlayerWithId(77));
        Session.DestroyPlayer(b);
        Session.DestroyPlayer(a);
        // Destroying a player twice must not free his id twice, or 1 would be given to two players
        // below.
        Session.DestroyPlayer(a);

        // The first three players had 1, 2 and 3. Freed were 2 and then 1, so these come first,
        // and 4 is the next new one.
        Assert.Equal([2, 1, 4], Enumerable.Range(0, 3).Select(_ => Session.GetPlayerId(Session.CreatePlayer())));
        Session.DestroyAllPlayers();
        // Ids of players who were destroyed all at once are not given again: 1 to 4 were in use,
        // and 5 follows.
        Assert.Equal(5, Session.GetPlayerId(Session.CreatePlayer()));
        Assert.Equal(-1, Session.GetPlayerId(a));
    }

    [Fact]
    public void AnArchetypeGivesAPlayerTheStatesThatItLacks()
    {
        Session.RegisterPlayerArchetype("driver", Archetype("driver"));
        Session.RegisterPlayerArchetype("guest", Archetype("guest"));
        var player = Session.CreatePlayer("driver");
        Assert.Equal(["+driver camera", "+driver seat"], order);

        // The player already has a camera and a seat state. States are matched by type, not by
        // name, so the guest's are not added.
        Session.GetPlayerArchetype("guest")!.ApplyToPlayer(Session, player);
        Assert.Equal(2, order.Count);

        var id = Session.GetPlayerId(player);
        Session.ConvertPlayerTo(player, "guest");
        // Converting ends the old states in reverse, seat before camera, and only then starts the
        // new ones. The player himself stays, and so does his id.
        Assert.Equal(["-driver seat", "-driver camera", "+guest camera", "+guest seat"], order[2..]);
        Assert.Equal(id, Session.GetPlayerId(player));

        // No archetype has this key. Converting doesn't throw, but leaves the player without
        // player states.
        Session.ConvertPlayerTo(player, "nobody");
        Assert.Null(player.GetPlayerState<IHcPlayerState>());
    }

    [Fact]
    public void AFailingStateDoesNotKeepAPlayerInTheSession()
    {
        Session.RegisterPlayerArchetype("driver", Archetype("driver"));
        var player = Session.CreatePlayer("driver");
        player.AddObserverState(Session, new FailingState());

        // The exception reaches the caller, yet the other states have ended and the player is out
        // of both lists and the entity world. Here states end in the order in which they were
        // added, unlike in a conversion.
        Assert.Throws<InvalidOperationException>(() => Session.DestroyPlayer(player));

        Assert.Equal(["-driver camera", "-driver seat"], order[2..]);
        Assert.Empty(Session.Players);
        Assert.Empty(Session.Observers);
        Assert.Equal(0, Entities.Query<HcSimulationPlayer>().Count);
    }

    [Fact]
    public void ObserversAreNoPlayers()
    {
        // This archetype also has a seat factory, but an observer gets only the observer states,
        // so no seat appears in the order below.
        Session.RegisterObserverArchetype("camera", Archetype("lone"));
        var observer = Session.CreateObserver("camera");
        var player = Session.CreatePlayer();
        Assert.Equal([observer, player], Session.Observers);

        // Being listed among the observers isn't enough: a player has to leave through
        // DestroyPlayer, and DestroyAllObservers passes him over as well.
        Assert.Throws<InvalidOperationException>(() => Session.DestroyObserver(player));
        var noObserver = Assert.Throws<InvalidOperationException>(() => Session.CreateObserver("x"));
        var noPlayer = Assert.Throws<InvalidOperationException>(() => Session.CreatePlayer("x"));
        Assert.Equal("Observer Archetype with key \"x\" was not found", noObserver.Message);
        Assert.Equal("Player Archetype with key \"x\" was not found", noPlayer.Message);

        Session.DestroyAllObservers();
        Assert.Equal([player], Session.Observers);
        Assert.Equal(["+lone camera", "-lone camera"], order);
    }

    /// <summary>States that end may still look for whom they belonged to.</summary>
    [Fact]
    public void AnObserverLeavesWhenItsStatesHaveEnded()
    {
        Session.RegisterObserverArchetype("empty", new HcObserverArchetype());
        var observer = Session.CreateObserver("empty");
        var state = new ListingState();
        observer.AddObserverState(Session, state);
        observer.AddObserverState(Session, new FailingState());

        Assert.Throws<InvalidOperationException>(() => Session.DestroyObserver(observer));

        // The observer was still listed while its states ended, and is gone afterwards although
        // one of them threw.
        Assert.Equal([observer], state.ObserversAtEnd);
        Assert.Empty(Session.Observers);
    }

    [Fact]
    public void WhatIsLeftOfAPlayerIsFoundAfterHeIsGone()
    {
        var (with, without) = (Session.CreatePlayer(), Session.CreatePlayer());
        var (entity, vehicle) = (Session.GetPlayerEntity(with), Entities.Create());
        Entities.Add(entity, new Seated());
        HcSimulationPlayer.SetOwnedByPlayer(Entities, vehicle, Session.GetPlayerEntity(without));
        // A second owner replaces the first, so ownership can be set again without removing it.
        HcSimulationPlayer.SetOwnedByPlayer(Entities, vehicle, entity);
        Assert.Equal(entity, Entities.Read<OwnedByHalcyonPlayer>(vehicle).playerEntity);

        Assert.Equal([entity], HcSimulationPlayer.GetAllPlayersWithStateQuery<Seated>(Entities).ToArray());
        Assert.Equal(
            [Session.GetPlayerEntity(without)], HcSimulationPlayer.GetAllPlayersWithoutStateQuery<Seated>(Entities).ToArray());

        // Made before the player is destroyed and read again after it: the query follows the
        // entities and needn't be made anew.
        var gone = HcSimulationPlayer.GetDestroyedPlayersWithStateQuery<Seated>(Entities);
        Assert.True(gone.IsEmpty);
        Session.DestroyPlayer(with);
        Assert.Equal([entity], gone.ToArray());
        Assert.Equal(1, HcSimulationPlayer.GetAllPlayersQuery(Entities).Count);
    }

    /// <summary>
    /// The factories run for each player or observer that gets the archetype, so nobody shares a
    /// state, while all of them write to the same list.
    /// </summary>
    private HcPlayerArchetype Archetype(string name)
    {
        var archetype = new HcPlayerArchetype();
        archetype.AddObserverStateFactory(() => new CameraState(order, name));
        archetype.AddPlayerStateFactory(() => new SeatState(order, name));
        return archetype;
    }

    private sealed class CameraState(List<string> order, string name) : IHcObserverState
    {
        public void InitState(IHcSession session, IHcObserver observer) => order.Add($"+{name} camera");

        public void DestroyState(IHcSession session, IHcObserver observer) => order.Add($"-{name} camera");
    }

    private sealed class SeatState(List<string> order, string name) : IHcPlayerState
    {
        public void InitState(IHcSession session, IHcPlayer player) => order.Add($"+{name} seat");

        public void DestroyState(IHcSession session, IHcPlayer player) => order.Add($"-{name} seat");
    }

    /// <summary>
    /// A cleanup component keeps its entity findable after the entity is destroyed, which the query
    /// for destroyed players depends on.
    /// </summary>
    private struct Seated : ICleanupComponent;

    private sealed class ListingState : IHcObserverState
    {
        public IHcObserver[] ObserversAtEnd { get; private set; } = [];

        public void InitState(IHcSession session, IHcObserver observer)
        {
        }

        /// <summary>
        /// Copies the list, since the observer is taken out of the session's own list right after
        /// this.
        /// </summary>
        public void DestroyState(IHcSession session, IHcObserver observer) => ObserversAtEnd = [.. session.Observers];
    }

    private sealed class FailingState : IHcObserverState
    {
        public void InitState(IHcSession session, IHcObserver observer)
        {
        }

        public void DestroyState(IHcSession session, IHcObserver observer) => throw new InvalidOperationException("broken camera");
    }
}
