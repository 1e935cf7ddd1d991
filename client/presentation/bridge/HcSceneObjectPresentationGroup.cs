using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Brings what was simulated onto scene objects, once a frame and before these get their own update.</summary>
[UpdateIn<HcPostSimGroup>]
public sealed class HcSceneObjectPresentationGroup(World world) : SystemGroup(world)
{
    /// <summary>Where the scene objects of the entities go.</summary>
    public Scene InjectionScene { get; internal set; } = null!;
}
