using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Keeps the stun table of a match for the rules that look into it. It does nothing by itself.</summary>
public sealed class StunnedStatesTableSystem(World world) : EntitySystem(world)
{
    private StunnedStateConfigurationCollection stunnedStatesCollection = new();

    public StunnedStatesTable StunnedStatesTable { get; private set; } = new(new StunnedStateConfigurationCollection());

    public void BuildTable(StunnedStateConfigurationCollection collection)
    {
        if (collection.Length == 0)
        {
            throw new ArgumentException($"'{collection.Name}' names no stuns. A match needs at least one.", nameof(collection));
        }

        StunnedStatesTable = new StunnedStatesTable(collection);
        stunnedStatesCollection = collection;
    }

    /// <summary>The configuration of a stun, or null for an unknown id.</summary>
    public StunnedStateConfiguration? FindStunnedStateById(int id) => stunnedStatesCollection[StunnedStatesTable.IndexOf(id)];

    protected override void OnUpdate()
    {
    }
}
