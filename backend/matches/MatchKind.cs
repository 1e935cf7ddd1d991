using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using static Zell.Clankers.Matchmaking.MatchmakingMode;

namespace Zell.Clankers.Backend.Matches;

/// <summary>What players must have in common to play together.</summary>
internal sealed record MatchKind(int Mode, string Version, int Password)
{
    /// <summary>The mode that players get. The others are for developers and bring nothing.</summary>
    public const int Six = (int)RooftopJoinSixPlayerVorazAreVudeGame;

    public const int Seats = 6;

    private const int Four = (int)RooftopJoinFourPlayersGame;
    private static readonly MatchmakingMode[] Alone = [RooftopJoinOpenGame, RooftopJoinOpenVorazAreVudeGame, AutomationGame];

    /// <summary>So many begin at once.</summary>
    public int Wanted => Mode switch
    {
        Six => Seats,
        Four => 4,
        _ => 1,
    };

    public bool IsForDevelopers => Mode != Six;

    /// <summary>Whether it begins only once enough have come, however long that takes.</summary>
    public bool NeedsAll => Mode == Four;

    public static MatchKind Of(ClankersMatchAttributesDto? attributes) =>
        attributes is not null && (attributes.GameMode is Six or Four || Alone.Contains((MatchmakingMode)attributes.GameMode))
            ? new MatchKind(
                attributes.GameMode,
                $"{attributes.GameVersionMajor}.{attributes.GameVersionMinor}.{attributes.GameVersionPatch}",
                attributes.Password)
            : throw RpcException.Invalid("There are no matches of this game mode.");
}
