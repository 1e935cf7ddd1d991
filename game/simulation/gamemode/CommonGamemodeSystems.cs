using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Brings what every game mode needs into a session.</summary>
public sealed class AddCommonGamemodeSystemsModifier(Borrowed borrowed) : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context) => borrowed.System<GamemodeSpawnSystem>(context);
}
