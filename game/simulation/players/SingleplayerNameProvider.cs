namespace Zell.Clankers.Simulation;

/// <summary>Names the players of a match without others: bots get names that people might have.</summary>
public sealed class SingleplayerNameProvider : IPlayerNameProvider
{
    private readonly int firstName = Random.Shared.Next(FakePlayerNames.Names.Count);
    private readonly Dictionary<int, string> ownNames = [];

    public string GetPlayerName(int playerIndex) =>
        ownNames.GetValueOrDefault(playerIndex) ?? FakePlayerNames.Choose(firstName + playerIndex, ownNames.Values);

    /// <summary>Without a network the players' ids are also their own numbers.</summary>
    public string GetPlayerNameFromUniqueId(long playerUniqueId) => GetPlayerName((int)playerUniqueId);

    public void SetPlayerName(int playerId, string name) => ownNames[playerId] = name;
}
