using Orvane.Injection;
using Zell.Clankers.Simulation;
using Zell.Clankers.Ui;
using Zell.Engine;

namespace Zell.Clankers.App;

/// <summary>Holds what the screens need of the program.</summary>
internal sealed class MainContext : ContextRoot
{
    protected override void SetupContainers() =>
        AddContainer(new InjectionContainer("Main")).Bind<MatchStarter>().ToInstance<MatchStarter>(StartMatch);

    protected override void Init()
    {
    }

    private static LevelHalcyonRunner StartMatch(Action onMatchEnd)
    {
        var match = new LevelHalcyonRunner(new MatchContent(), new MatchSelection { Level = "coin-haul", Drivers = 5 });
        match.Initialize();
        match.ClientSession!.AssetLoadFailed += failure =>
        {
            if (failure.BlocksSimulation)
            {
                onMatchEnd();
            }
        };
        match.ClientSession.GetSessionState<GamemodeSimulationState>()!.GamemodeStateChanged += state =>
        {
            if (state == GamemodeState.Exit)
            {
                onMatchEnd();
            }
        };
        return match;
    }
}
