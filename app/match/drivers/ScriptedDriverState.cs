using Zell.Clankers.Input;
using Zell.Halcyon.Session;

namespace Zell.Clankers.App;

/// <summary>Puts a <see cref="ScriptedDriver"/> into a player's seat.</summary>
public sealed class ScriptedDriverState : IHcPlayerState
{
    public void InitState(IHcSession session, IHcPlayer player) =>
        session.RegisterPlayerInputSampler(player, new ScriptedDriver(session, player));

    public void DestroyState(IHcSession session, IHcPlayer player) =>
        session.UnregisterPlayerInputSampler<PlayerInputComponent>(player);
}
