using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Engine;

namespace Zell.Clankers.Road;

/// <summary>Stands for the program around a screen that is looked at alone.</summary>
internal sealed class ShownContext : ContextRoot
{
    protected override void SetupContainers()
    {
        var content = Runtime.Current.Content;
        var container = AddContainer(new InjectionContainer(ContextId.Main));
        container.Bind<VehicleManager>().ToInstance(new VehicleManager(content.Load<VehicleManagerSettings>("data/match/vehicles").Now()));
        container.Bind<PilotManager>().ToInstance(new PilotManager(content.Load<PilotManagerSettings>("data/match/pilots").Now()));
        container.Bind<GamemodeManager>().ToInstance(new GamemodeManager(content.Load<GamemodeCollection>("data/match/gamemodes").Now()));
        container.Bind<LevelManager>().ToInstance(new LevelManager(content.Load<LevelManagerSettings>("data/match/levels").Now()));
        container.Bind<ITransitionView>().ToInstance(new NoTransitionView());
        container.Bind<InstallFunnelManager>().ToInstance(new InstallFunnelManager(new NoTracking()));
    }

    protected override void Init()
    {
    }

    private sealed class NoTracking : ITrackingService
    {
        public void TrackEvent(string data)
        {
        }

        public long GetCurrentTimeInSeconds() => 0;

        public string CreateFunnelId() => "";
    }
}
