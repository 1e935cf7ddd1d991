/*
 * Orders a group's members by repeatedly taking the first one, by published rank, that waits for
 * no member still left.
 */
namespace Zell.Engine.Entities;

/// <summary>Finds the order in which the members of a group run.</summary>
internal static class SystemOrder
{
    internal static List<EntitySystem> Sort(IReadOnlyList<EntitySystem> members)
    {
        // The sort is stable, so members of equal rank, such as all unlisted ones, keep the order
        // in which they came.
        var waiting = members.OrderBy(member => member.World.RankOf(member)).ToList();
        var predecessors = waiting.ToDictionary(member => member, _ => new HashSet<EntitySystem>());
        foreach (var member in waiting)
        {
            foreach (var declaration in member.GetType().GetCustomAttributes(inherit: true).OfType<IOrderDeclaration>())
            {
                foreach (var other in waiting.Where(other => other != member && other.GetType() == declaration.Other))
                {
                    predecessors[declaration.IsAfter ? member : other].Add(declaration.IsAfter ? other : member);
                }
            }
        }

        var sorted = new List<EntitySystem>(waiting.Count);
        while (waiting.Count > 0)
        {
            // Searching from the front each time departs from rank only where a declaration
            // demands it: A, B, C with A after C gives B, C, A.
            var next = waiting.Find(member => !predecessors[member].Overlaps(waiting))
                ?? throw new InvalidOperationException($"These systems wait for each other: {string.Join(", ", waiting)}.");
            waiting.Remove(next);
            sorted.Add(next);
        }

        return sorted;
    }
}
