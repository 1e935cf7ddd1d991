using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>An action that a bot could do, and with whom.</summary>
public sealed class DecisionContext
{
    public ActionDefinition actionDefinition = null!;

    /// <summary>The factor that is being evaluated.</summary>
    public DecisionFactor decisionFactor = null!;

    /// <summary>Null for what has no target.</summary>
    public Entity target;

    public Agent agent = null!;
    public float score;
}
