namespace Zell.Halcyon.Net;

/// <summary>
/// Decides how much a client cares about each entity. What it cares less about is sent less often when not everything fits.
/// </summary>
public interface IHcNetEntityRelevanceCalculator
{
    /// <summary>Sets the relevance of entities, from 0 to 1, before a snapshot is written.</summary>
    /// <param name="playerId">The client's player.</param>
    /// <param name="client">What the client has been sent.</param>
    void Calculate(int playerId, HcNetEntityPriorityUpdateBuffer client);
}
