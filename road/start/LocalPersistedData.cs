using Zell.Clankers.Simulation;

namespace Zell.Clankers.Road;

/// <summary>What is kept of a player on this machine. The names and their order are those of the file.</summary>
internal sealed class LocalPersistedData
{
    public string playerName = "";
    public GamemodeIdentifier gameModeSelected = GamemodeIdentifier.VorazAreVude;

    /// <summary>Numbers of vehicles; 0 for an empty place.</summary>
    public List<int> vehiclesSelected = [1, 0, 0];
}
