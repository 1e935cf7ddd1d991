using Zell.Engine.Scenes;

namespace Zell.Clankers.Bots;

/// <summary>Knows the bots of a session, and how good they are.</summary>
public sealed class Coordinator : Behaviour
{
    public AgentProfiles agentProfiles = null!;

    private readonly List<Agent> agents = [];

    public IReadOnlyList<Agent> Agents => agents;

    public void RegisterAgent(Agent agent) => agents.Add(agent);

    public void UnregisterAgent(Agent agent) => agents.Remove(agent);
}
