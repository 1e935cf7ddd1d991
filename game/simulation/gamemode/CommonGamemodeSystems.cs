using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Brings what every game mode needs into a session.</summary>
public sealed class AddCommonGamemodeSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context) => context.RequestSystem<GamemodeSpawnSystem>();
}

/// <summary>Takes it out again.</summary>
public sealed class RemoveCommonGamemodeSystemsModifier : IHcWorldModifier
{
    public void Execute(IHcSession session, IHcWorldModifyContext context) => context.ReleaseSystem<GamemodeSpawnSystem>();
}
