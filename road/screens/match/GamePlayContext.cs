using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Start;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Road;

/// <summary>Holds what a single match needs, and goes with it.</summary>
public sealed class GamePlayContext : ContextRoot
{
    protected override void SetupContainers()
    {
        var container = AddContainer(new InjectionContainer(ContextId.GamePlay, GetContainerByIdentifier(ContextId.Main)));
        container.Bind<HostedMatch>().ToSingleton();
        container.Bind<LevelHalcyonRunner>().ToSingleton();
        container.Bind<MatchTracking>().ToSingleton();
        container.Bind<MatchExit>().ToSingleton();
        container.Bind<IHcSession>().ToInstance(container.Resolve<LevelHalcyonRunner>().ClientSession!);
    }

    protected override void Init()
    {
    }
}
