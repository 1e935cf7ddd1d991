/*
 * Turns a graph and the graphs nested in it into a tree of linked states, in two passes.
 * LoadAndBuildStates, run as a routine, first waits for all loads, which LoadInnerStates collects
 * in loads and loadOf. Then BuildState and BuildChildren call each other down the tree without a
 * pause, and path stops them at a circle.
 */
using System.Collections;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>
/// Loads every graph that a graph leads to and builds the states from them. What is missing is left out, with its links, and the
/// rest is built.
/// </summary>
internal sealed class StateTreeBuilder(StateMachineContext context, object? existingDataForTop)
{
    private readonly List<LoadOperation<StateDescription>> loads = [];
    private readonly Dictionary<InnerStateDescription, LoadOperation<StateDescription>> loadOf = [];

    /// <summary>The graphs from the top down to the one that is being built.</summary>
    private readonly List<StateDescription> path = [];

    /// <summary>Steps that load the graphs, the nearest first, and then hand over the state.</summary>
    public IEnumerator LoadAndBuildStates(StateDescription description, State parent, Action<State> result)
    {
        LoadInnerStates(description);
        // LoadInnerStates appends to the list meanwhile, so the loop goes by index; a foreach
        // would throw. If the top holds B and C, and B holds D, the order is B, C, D.
        for (var i = 0; i < loads.Count; i++)
        {
            while (!loads[i].IsDone)
            {
                yield return null;
            }

            if (loads[i].Result is { } loaded)
            {
                LoadInnerStates(loaded);
            }
        }

        result(BuildState(description, null, parent)!);
    }

    private void LoadInnerStates(StateDescription description)
    {
        foreach (var place in description.InnerStates)
        {
            // Skipping known places also ends the loading when graphs contain each other. An
            // invalid reference gets no entry, which BuildState later meets as a missing
            // description.
            if (!loadOf.ContainsKey(place) && place.ReferencedStateRef.IsValid())
            {
                var load = place.ReferencedStateRef.Load();
                loadOf.Add(place, load);
                loads.Add(load);
            }
        }
    }

    private State? BuildState(StateDescription? description, InnerStateDescription? place, State parent)
    {
        if (description is null)
        {
            EngineLog.Error($"State description missing! State cannot be built! It is '{place?.Name}' in '{parent.Name}'.");
            return null;
        }

        // Only the graphs above this one count, so the same graph may stand twice side by side. If
        // path is A, B and A comes again, the log names A, B, A.
        if (path.Contains(description))
        {
            var circle = path.SkipWhile(other => other != description).Append(description).Select(other => $"'{other.Name}'");
            EngineLog.Error($"A flow graph contains itself, so the inner one is left out: {string.Join(" -> ", circle)}.");
            return null;
        }

        path.Add(description);
        // Only the top state has no place, and it alone gets the existing data.
        var state = place is null
            ? new State(description, context, parent, existingDataForTop)
            : new State(place.Name, description, place, context, parent);
        BuildChildren(description, state);
        path.RemoveAt(path.Count - 1);
        return state;
    }

    private void BuildChildren(StateDescription description, State state)
    {
        var children = new Dictionary<string, State>();
        foreach (var place in description.InnerStates)
        {
            if (BuildState(loadOf.GetValueOrDefault(place)?.Result, place, state) is { } child)
            {
                children[place.Guid] = child;
                state.AddChild(child);
            }
        }

        // Links wait until the children exist, since one may lead to a sibling built later. A
        // child that was left out is not in the map, so its links are dropped.
        foreach (var link in description.InputLinks)
        {
            if (children.TryGetValue(link.TargetGuid, out var target))
            {
                state.LinkChildToInPoint(target, link.SourcePoint, link.TargetPoint, link.LinkType);
            }
        }

        foreach (var place in description.InnerStates)
        {
            if (children.TryGetValue(place.Guid, out var source))
            {
                place.OutgoingLinks.ForEach(link => Connect(state, children, source, link));
            }
        }
    }

    private static void Connect(State state, Dictionary<string, State> children, State source, LinkDescription link)
    {
        if (link.TargetIsParent)
        {
            // The parent's port is passed before the child's, so the link's target point comes
            // first here.
            state.LinkChildToOutPoint(source, link.TargetPoint, link.SourcePoint, link.LinkType);
        }
        else if (children.TryGetValue(link.TargetGuid, out var target))
        {
            state.LinkChildToChild(source, link.SourcePoint, target, link.TargetPoint, link.LinkType);
        }
    }
}
