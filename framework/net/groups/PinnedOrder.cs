using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Keeps some members of a group at its ends, whatever their own declarations and those of others say.</summary>
internal sealed class PinnedOrder(Type[] first, Type[] last)
{
    /// <param name="members">All members of the group.</param>
    /// <param name="sortOthers">Puts the members that are not pinned in order.</param>
    internal IEnumerable<EntitySystem> Sort(
        IReadOnlyList<EntitySystem> members, Func<IReadOnlyList<EntitySystem>, IEnumerable<EntitySystem>> sortOthers)
    {
        var front = Pick(members, first);
        var back = Pick(members, last);
        return [.. front, .. sortOthers([.. members.Except(front).Except(back)]), .. back];
    }

    internal bool Pins(EntitySystem system) => first.Concat(last).Any(type => type.IsInstanceOfType(system));

    private static List<EntitySystem> Pick(IReadOnlyList<EntitySystem> members, Type[] types) =>
        [.. types.SelectMany(type => members.Where(type.IsInstanceOfType))];
}
