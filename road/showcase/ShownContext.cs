using Orvane.Injection;
using Zell.Clankers.Collections;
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
    }

    protected override void Init()
    {
    }
}
