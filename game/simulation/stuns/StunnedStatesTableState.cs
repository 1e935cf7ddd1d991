using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Gives a match its kinds of stuns.</summary>
public sealed class StunnedStatesTableState(StunnedStateConfigurationCollection statesCollection) : IHcSessionState
{
    private readonly Borrowed borrowed = new();

    public void InitState(IHcSession session) => session.QueueWorldModifier((_, context) =>
        borrowed.System<StunnedStatesTableSystem>(context).BuildTable(statesCollection));

    public void DestroyState(IHcSession session) => borrowed.Return(session);
}

public sealed class StunnedStatesTableStateFactory : HcSerializedSessionStateFactory
{
    public StunnedStateConfigurationCollection statesCollection = null!;

    public override IHcSessionState Create() => new StunnedStatesTableState(statesCollection);
}
