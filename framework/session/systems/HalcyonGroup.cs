/*
 * Updates its members only while an initialised session is set, and raises PostEcsUpdate after
 * them, so listeners see the frame's finished work.
 */
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Everything that a session runs in a frame.</summary>
[UpdateIn<SimulationGroup>]
public sealed class HalcyonGroup(World world) : SystemGroup(world)
{
    internal event PostEcsUpdateCallback? PostEcsUpdate;

    internal IHcSession? Session { get; set; }

    protected override void OnUpdate()
    {
        if (Session is { IsInitialised: true })
        {
            UpdateMembers();
            PostEcsUpdate?.Invoke();
        }
    }
}
