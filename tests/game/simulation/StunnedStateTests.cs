using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Simulation;

public class StunnedStateTests
{
    private readonly StunnedStateConfiguration bubble = Stun("bubble", disableMechanics: true, canBeTarget: false);
    private readonly StunnedStateConfiguration shock = Stun("shock", disableMechanics: false, canBeTarget: true);

    [Fact]
    public void AStunCountsWhileItLasts()
    {
        var table = new StunnedStatesTable(new StunnedStateConfigurationCollection { objectsList = [bubble, shock] });
        var stunnable = new StunnableComponent { CurrentStunnedStateId = bubble.GetId(), StunnedTimer = 0.5f };

        Assert.True(stunnable.IsVehicleMechanicsStunned(table));
        Assert.True(stunnable.IsStunnedAndCannotBeTarget(table));
        Assert.Equal(0.75f, stunnable.GetStunnedTimerPercent(table.GetCurrentStunnedStateData(stunnable)));

        Assert.False((stunnable with { StunnedTimer = -1 }).IsStunned);
        Assert.False((stunnable with { CurrentStunnedStateId = 0 }).IsVehicleMechanicsStunned(table));
        Assert.False((stunnable with { CurrentStunnedStateId = shock.GetId() }).IsVehicleMechanicsStunned(table));

        // Unknown stuns are like the first.
        Assert.True((stunnable with { CurrentStunnedStateId = 5 }).IsVehicleMechanicsStunned(table));
    }

    [Fact]
    public void AMatchWithoutStunsStunsNobody()
    {
        var table = new StunnedStatesTable(new StunnedStateConfigurationCollection());

        Assert.False(new StunnableComponent { CurrentStunnedStateId = 5, StunnedTimer = 1 }.IsVehicleMechanicsStunned(table));
    }

    [Fact]
    public void ATableWithoutStunsIsRefusedAndOneWithEqualIdsComplains()
    {
        var log = new List<string>();
        void Listen(LogEntry entry) => log.Add(entry.Message);
        var system = new StunnedStatesTableSystem(new World("stuns"));
        Assert.Throws<ArgumentException>(() => system.BuildTable(new StunnedStateConfigurationCollection()));

        EngineLog.WrittenOnThisThread += Listen;
        system.BuildTable(new StunnedStateConfigurationCollection { objectsList = [bubble, shock, Stun("shock", true, true)] });
        EngineLog.WrittenOnThisThread -= Listen;
        Assert.Contains("'shock' has the id of another", Assert.Single(log));
        Assert.Same(shock, system.FindStunnedStateById(shock.GetId()));
    }

    private static StunnedStateConfiguration Stun(string guid, bool disableMechanics, bool canBeTarget)
    {
        var stun = new StunnedStateConfiguration();
        stun.stateManagement.disableVehicleMechanics = disableMechanics;
        stun.stateManagement.canBeTarget = canBeTarget;
        stun.FinishLoading(guid, guid);
        return stun;
    }
}
