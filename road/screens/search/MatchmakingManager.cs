using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;

namespace Zell.Clankers.Road;

/// <summary>Looks for a match on behalf of the screen on whose object it stands.</summary>
public sealed class MatchmakingManager : MatchmakingManagerBehaviour<ClientPlayerProperties>;
