using Zell.Engine.Content;

namespace Zell.Clankers.Bots;

/// <summary>How good a bot is at everything.</summary>
public sealed class AgentProfile : DataAsset
{
    public BrainProfile brainProfile = null!;
    public ActionsProfile actionsProfile = null!;
    public ShootingProfile shootingProfile = null!;
    public NavigationProfile navigationProfile = null!;
}

/// <summary>The kinds of bots that there are. Matches are played against the medium one.</summary>
public sealed class AgentProfiles : DataAsset
{
    /// <summary>Does what a script says.</summary>
    public AgentProfile testingProfile = null!;

    public AgentProfile easyProfile = null!;
    public AgentProfile mediumProfile = null!;
    public AgentProfile hardProfile = null!;
}
