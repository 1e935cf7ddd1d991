using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Ui;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Road;

/// <summary>Holds what the screens need of the program.</summary>
internal sealed class MainContext : ContextRoot
{
    private readonly BreadcrumbsManager breadcrumbs = new();

    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer("Main"));
        container.Bind<IBreadcrumbs>().ToInstance(breadcrumbs);
        container.Bind<MatchStarter>().ToInstance<MatchStarter>(StartMatch);
    }

    protected override void Init()
    {
    }

    private LevelHalcyonRunner StartMatch(Action onMatchEnd)
    {
        var setup = new MatchSetup().Choose("coin-haul", drivers: 5);
        var match = setup.CreateRunner(MatchPicture.Of(setup));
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
            breadcrumbs.Log($"Match: {state}");
            if (state == GamemodeState.Exit)
            {
                onMatchEnd();
            }
        };
        return match;
    }
}
