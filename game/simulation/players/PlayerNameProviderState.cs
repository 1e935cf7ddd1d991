using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Knows what players are called.</summary>
public interface IPlayerNameProvider
{
    string GetPlayerName(int playerIndex);

    string GetPlayerNameFromUniqueId(long playerUniqueId);
}

/// <summary>Lets everybody in a session ask for the names of players.</summary>
public sealed class PlayerNameProviderState(IPlayerNameProvider provider) : IHcSessionState
{
    public void InitState(IHcSession session)
    {
    }

    public void DestroyState(IHcSession session)
    {
    }

    public string GetPlayerName(int playerIndex) => provider.GetPlayerName(playerIndex);

    public string GetPlayerNameFromUniqueId(long playerUniqueId) => provider.GetPlayerNameFromUniqueId(playerUniqueId);
}
