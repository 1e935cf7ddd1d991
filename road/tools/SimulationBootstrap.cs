using Orvane.Flow;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Road;

/// <summary>Lets a graph begin with a bare session, which its other states find by its type.</summary>
public sealed class SimulationBootstrap : DynamicDataAutoRegister
{
    public HalcyonRunner runner = null!;

    public override void StateEnter(int inPortIndex)
    {
        base.StateEnter(inPortIndex);
        runner.Init();
        StateOwner.SetContextDynamicData<IHcSession?>(runner.Session);
        StateSendSignal(0);
    }

    /// <summary>The session goes on in the states that follow, and ends with the state around them.</summary>
    public override void StateExit(int? exitPoint)
    {
        base.StateExit(exitPoint);
        if (exitPoint is null)
        {
            StateOwner.SetContextDynamicData<IHcSession?>(null);
            runner.End();
        }
    }
}
