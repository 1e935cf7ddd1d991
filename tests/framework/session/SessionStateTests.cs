/*
 * Checks how a session looks up its states and how a group of states behaves as one. Lookup
 * accepts a base class or an interface and gives the state added first, while adding and removing
 * go by the exact type.
 */
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class SessionStateTests : SessionFixture
{
    private interface ILevel;

    [Fact]
    public void StatesAreFoundByWhatTheyAreAndRemovedByTheTypeUnderWhichTheyWereAdded()
    {
        var roof = Session.CreateAndAddSessionState<RoofState>();
        Session.CreateAndAddSessionState<GardenState>();

        Assert.Same(roof, Session.GetSessionState<ILevel>());
        Assert.Same(roof, Session.GetSessionState<LevelState>());
        Assert.Null(Session.GetSessionState<OrderedState>());
        // A second state of the same type is refused, though the garden state, which shares its
        // base class, was accepted.
        Assert.Throws<ArgumentException>(() => Session.AddSessionState(new RoofState()));

        // Nothing was added as LevelState itself, so this removes nothing and the roof is still
        // found.
        Session.RemoveSessionState<LevelState>();
        Assert.Same(roof, Session.GetSessionState<ILevel>());
        Session.RemoveSessionState<RoofState>();
        Assert.IsType<GardenState>(Session.GetSessionState<ILevel>());
    }

    [Fact]
    public void AGroupKeepsTheOrderOfItsChildrenAndEndsAllOfThem()
    {
        var order = new List<string>();
        var failing = new RoofState { Fails = true };
        Session.AddSessionState(new HcSessionStateGroup(new OrderedState(order, "A"), failing, new OrderedState(order, "B")));

        // The failing child sits between the two others. B must still end, and the group must
        // leave the session, before the exception reaches the caller.
        Assert.Throws<InvalidOperationException>(Session.RemoveSessionState<HcSessionStateGroup>);

        // Children end in the order in which they started, not in reverse.
        Assert.Equal(["+A", "+B", "-A", "-B"], order);
        Assert.Null(Session.GetSessionState<HcSessionStateGroup>());
    }

    private class LevelState : IHcSessionState, ILevel
    {
        public bool Fails { get; init; }

        public void InitState(IHcSession session)
        {
        }

        public void DestroyState(IHcSession session)
        {
            if (Fails)
            {
                throw new InvalidOperationException("broken level");
            }
        }
    }

    private sealed class RoofState : LevelState;

    private sealed class GardenState : LevelState;
}
