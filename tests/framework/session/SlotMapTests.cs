/*
 * Checks the slot maps, which keep elements packed together while each is reached through a slot
 * that doesn't change. Removing moves elements, so the order of the data says nothing about slots.
 */
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class SlotMapTests
{
    [Fact]
    public void SlotsLastWhileElementsMoveTogether()
    {
        var map = new UnsafeSlotMap<string, int>(4);
        Assert.Equal([0, 1, 2], [map.Add("A", 1), map.Add("B", 2), map.Add("C", 3)]);

        map.Remove(0);
        // The last element, C, fills the gap at the front. Slot 2 still leads to it.
        Assert.Equal(["C", "B"], map.Data0.ToArray());
        Assert.Equal([3, 2], map.Data1.ToArray());
        Assert.Equal(("C", 3), map.Get(2));

        // Freed slots queue behind unused ones: 3 comes before 0, and 0 before the later freed 1.
        Assert.Equal(3, map.Add("D", 4));
        map.Remove(1);
        Assert.Equal(0, map.Add("E", 5));
    }

    [Fact]
    public void AMapGrowsWithItsElements()
    {
        var map = new UnsafeSlotMap<int>(2);
        // Keyed by slot, so a slot given twice would throw here and in the adding below.
        var slots = Enumerable.Range(0, 50).ToDictionary(value => map.Add(value));
        foreach (var slot in slots.Keys.Where(slot => slot % 3 == 0).ToArray())
        {
            map.Remove(slot);
            slots.Remove(slot);
        }

        foreach (var value in Enumerable.Range(100, 100))
        {
            slots.Add(map.Add(value), value);
        }

        Assert.All(slots, entry => Assert.Equal(entry.Value, map.Get(entry.Key)));
        Assert.Equal(slots.Values.Order(), map.Data.ToArray().Order());
    }

    [Fact]
    public void AnElementThatIsGoneIsNotMistakenForTheNextInItsSlot()
    {
        var map = new SlotMap<string>();
        var first = map.Add("first");
        Assert.True(map.Remove(first));
        Assert.False(map.Remove(first));

        // Eight additions are enough for the first slot to be used again, now with version 1,
        // which tells the old index from the new.
        var later = Enumerable.Range(0, 8).Select(_ => map.Add("later")).ToArray();
        Assert.Contains(later, index => index == first with { Version = 1 });
        Assert.False(map.Get(first, out var value));
        Assert.Null(value);
        Assert.False(map.Set(first, "changed"));

        map.Clear();
        Assert.Equal(0, map.Count);
        Assert.All(later, index => Assert.False(map.Get(index, out _)));
    }
}
