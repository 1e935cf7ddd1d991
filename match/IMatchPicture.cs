using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Who draws a match. It only adds to what the rules need, so that a match runs the same with <see cref="NoPicture"/>.</summary>
public interface IMatchPicture
{
    /// <summary>Adds what is seen of a level, its game mode and the vehicles, once the session has their rules.</summary>
    void AddStates(IHcSession session, int levelIndex, GamemodeConfiguration? gamemode);

    /// <summary>Lets players of that kind watch the match.</summary>
    void AddObserver(HcPlayerArchetype archetype);

    /// <summary>Lets players of that kind drive by the devices of this machine.</summary>
    void AddHuman(HcPlayerArchetype archetype);

    /// <summary>Puts the selected pilot into the vehicles of that kind of player.</summary>
    void AddPilot(HcPlayerArchetype archetype);

    /// <summary>The others needn't wait for this player any more.</summary>
    void SetReady(IHcPlayer player);
}

/// <summary>A match that nobody sees: on a server, in a bench, or where a bot plays alone.</summary>
public sealed class NoPicture : IMatchPicture
{
    public void AddStates(IHcSession session, int levelIndex, GamemodeConfiguration? gamemode)
    {
    }

    public void AddObserver(HcPlayerArchetype archetype)
    {
    }

    public void AddHuman(HcPlayerArchetype archetype)
    {
    }

    public void AddPilot(HcPlayerArchetype archetype)
    {
    }

    public void SetReady(IHcPlayer player)
    {
    }
}
