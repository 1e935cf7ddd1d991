using Zell.Engine.Entities;
using Zell.Engine.Loop;

namespace Zell.Engine;

public sealed partial class Runtime
{
    private World? defaultWorld;

    /// <summary>The world of entities that belong to no session, such as those of tools. It runs once somebody has asked for it.</summary>
    public World DefaultWorld
    {
        get
        {
            if (defaultWorld is null)
            {
                defaultWorld = new World("Default");
                Loop.Append(FramePhase.Initialisation, typeof(InitialisationGroup), defaultWorld.GetOrCreate<InitialisationGroup>().Update);
                Loop.InsertFirst(FramePhase.Update, typeof(SimulationGroup), defaultWorld.GetOrCreate<SimulationGroup>().Update);
                Loop.Append(FramePhase.PreLateUpdate, typeof(PresentationGroup), defaultWorld.GetOrCreate<PresentationGroup>().Update);
            }

            return defaultWorld;
        }
    }
}
