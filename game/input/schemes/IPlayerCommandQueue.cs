namespace Zell.Clankers.Input;

/// <summary>The commands of a player that are still to be sent, one a tick.</summary>
public interface IPlayerCommandQueue
{
    /// <summary>Takes the next command; none when nothing waits.</summary>
    PlayerCommand GetNextPlayerCommand();
}
