using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>What this client saw of its latest match. It outlives the match, for the screen that follows.</summary>
public sealed class MatchNotes
{
    /// <summary>How it went for the player in front of the screen; nothing for a match that wasn't played to its end.</summary>
    public GamemodeResult Result { get; set; }

    /// <summary>The teams, the winners first; none for a match without teams.</summary>
    public IReadOnlyList<TeamNotes> Teams { get; set; } = [];

    public void Clear() => (Result, Teams) = (GamemodeResult.None, []);
}

/// <summary>What a team did in a match.</summary>
/// <param name="IsOwn">Whether the player in front of the screen was in it.</param>
/// <param name="Coins">All that it brought home.</param>
/// <param name="Players">The best first.</param>
public sealed record TeamNotes(bool IsOwn, int Coins, IReadOnlyList<PlayerNotes> Players);

/// <summary>What a player did in a match.</summary>
/// <param name="Wrecks">Nothing if not all of the match was seen, as with the coins.</param>
public sealed record PlayerNotes(string Name, VehicleId Vehicle, int? Wrecks, int? Coins, bool IsSelf);
