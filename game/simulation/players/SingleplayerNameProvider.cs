namespace Zell.Clankers.Simulation;

/// <summary>Names the players of a match without others: bots get names that people might have.</summary>
public sealed class SingleplayerNameProvider : IPlayerNameProvider
{
    private const int NameBufferSize = 16;

    private readonly string[] nameBuffer = new string[NameBufferSize];

    public SingleplayerNameProvider()
    {
        var names = FakePlayerNames.Names;
        var start = Random.Shared.Next(names.Count - 1);
        for (var index = 0; index < NameBufferSize; index++)
        {
            nameBuffer[index] = names[(start + index) % names.Count];
        }
    }

    public string GetPlayerName(int playerIndex) => nameBuffer[playerIndex];

    /// <summary>Without a network the players' ids are also their own numbers.</summary>
    public string GetPlayerNameFromUniqueId(long playerUniqueId) => GetPlayerName((int)playerUniqueId);

    public void SetPlayerName(int playerId, string name) => nameBuffer[playerId] = name;
}
