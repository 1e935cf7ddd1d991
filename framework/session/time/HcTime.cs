using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>The time of a session's world: one entity carries it, and every system may read it.</summary>
public struct HcTime : IComponent
{
    /// <summary>The number of the latest fixed step. The first step of a session is 1.</summary>
    public uint simulationTick;

    /// <summary>Simulated seconds in one fixed step.</summary>
    public float fixedDeltaTime;

    public float timeScale;

    /// <summary>How far time has run beyond the latest step, as a fraction of a step.</summary>
    public float frameAlpha;

    /// <summary>How far time has run through all the steps of the latest frame that had any.</summary>
    public float stretchedFrameAlpha;

    /// <summary>At most so many steps in a frame. What is owed beyond them is dropped.</summary>
    public int maxUpdatesPerFrame;
}
