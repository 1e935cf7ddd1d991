using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Simulation;

/// <summary>The kinds of stuns of a match by their ids.</summary>
public sealed class StunnedStatesTable
{
    /// <summary>Not stunned.</summary>
    public const int NullStateId = 0;

    private readonly StunnedStateData[] stunnedStatesArray;
    private readonly Dictionary<int, int> lookupTable = new() { [NullStateId] = 0 };

    public StunnedStatesTable(StunnedStateConfigurationCollection collection)
    {
        stunnedStatesArray = collection.ConvertToStunnedStateDataArray();
        for (var index = 0; index < collection.Length; index++)
        {
            var state = collection.objectsList[index];
            if (!lookupTable.TryAdd(state.GetId(), index))
            {
                EngineLog.Error($"The stun '{state.Name}' has the id of another one, so nobody will ever suffer from it.");
            }
        }
    }

    /// <summary>The data of a stun; that of the first one for an unknown id, and nothing at all in a match without stuns.</summary>
    public StunnedStateData this[int id] =>
        stunnedStatesArray.Length == 0 ? default : stunnedStatesArray[lookupTable.GetValueOrDefault(id)];

    public StunnedStateData GetCurrentStunnedStateData(in StunnableComponent stunnable) =>
        this[stunnable.IsStunned ? stunnable.CurrentStunnedStateId : NullStateId];

    /// <summary>The place of a stun in the collection, or -1.</summary>
    internal int IndexOf(int id) => lookupTable.GetValueOrDefault(id, -1);
}
