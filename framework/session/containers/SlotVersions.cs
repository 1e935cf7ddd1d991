namespace Zell.Halcyon.Session;

/// <summary>Counts how often each slot of a map was freed.</summary>
internal sealed class SlotVersions
{
    private readonly List<int> versions = [];

    public SlotIndex Take(int slot)
    {
        while (versions.Count <= slot)
        {
            versions.Add(0);
        }

        return new SlotIndex(slot, versions[slot]);
    }

    public bool IsTaken(SlotIndex index) => index.Index < versions.Count && versions[index.Index] == index.Version;

    public bool Free(SlotIndex index)
    {
        var isTaken = IsTaken(index);
        if (isTaken)
        {
            versions[index.Index]++;
        }

        return isTaken;
    }

    public void FreeAll()
    {
        for (var slot = 0; slot < versions.Count; slot++)
        {
            versions[slot]++;
        }
    }
}
