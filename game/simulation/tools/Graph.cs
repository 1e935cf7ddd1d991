using Zell.Engine.Scenes;

namespace Zell.Clankers.Simulation;

/// <summary>The parent of <see cref="GraphNode"/>s that authors lay out in a level.</summary>
public sealed class Graph : Behaviour;

/// <summary>A place of a <see cref="Graph"/> and the places that can be reached from it.</summary>
public sealed class GraphNode : Behaviour
{
    public List<GraphNode> links = [];
}
