using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Gives a match its kinds of stuns.</summary>
public sealed class StunnedStatesTableState(StunnedStateConfigurationCollection statesCollection) : IHcSessionState
{
    public void InitState(IHcSession session) => session.QueueWorldModifier((_, context) =>
        context.RequestSystem<StunnedStatesTableSystem>().BuildTable(statesCollection));

    public void DestroyState(IHcSession session) =>
        session.QueueWorldModifier((_, context) => context.ReleaseSystem<StunnedStatesTableSystem>());
}

public sealed class StunnedStatesTableStateFactory : HcSerializedSessionStateFactory
{
    public StunnedStateConfigurationCollection statesCollection = null!;

    public override IHcSessionState Create() => new StunnedStatesTableState(statesCollection);
}
