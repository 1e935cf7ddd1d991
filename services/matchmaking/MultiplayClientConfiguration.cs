using Orvane.Core;

namespace Zell.Clankers.Matchmaking;

public sealed class MultiplayClientConfiguration : BaseGameConfig
{
    /// <summary>The servers among which matches are placed.</summary>
    public string FleetId { get; set; } = "";
}
