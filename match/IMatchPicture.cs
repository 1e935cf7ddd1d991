using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Who draws a match. It only adds to what the rules need, so that a match runs the same without it.</summary>
public interface IMatchPicture
{
    /// <summary>Adds what is seen of a level, its game mode and the vehicles, once the session has their rules.</summary>
    void AddStates(IHcSession session, string level, GamemodeConfiguration gamemode);

    /// <summary>Lets players of that kind watch the match and drive by the devices of this machine.</summary>
    void AddLocalPlayer(HcPlayerArchetype archetype);

    /// <summary>Puts somebody into the vehicles of that kind of player.</summary>
    void AddPilot(HcPlayerArchetype archetype);

    /// <summary>The others needn't wait for this player any more.</summary>
    void SetReady(IHcPlayer player);
}
