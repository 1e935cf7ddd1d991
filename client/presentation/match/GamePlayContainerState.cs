using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Opens the container that the parts of a match ask, for as long as a match runs that no screen has opened one for.</summary>
public sealed class GamePlayContainerState : IHcSessionState
{
    private SceneObject? context;

    /// <summary>Opens one for as long as the object lives.</summary>
    public static SceneObject? OpenWhereMissing()
    {
        if (ContextRoot.FindContainer(ContextId.GamePlay) is not null)
        {
            return null;
        }

        var context = new SceneObject("Game play");
        context.Add<PlainContext>();
        return context;
    }

    public void InitState(IHcSession session)
    {
        context = OpenWhereMissing();
        context?.MoveTo(Runtime.Current.Scenes.Lasting);
    }

    public void DestroyState(IHcSession session) => context?.Destroy();

    private sealed class PlainContext : ContextRoot
    {
        protected override void SetupContainers() => AddContainer(new InjectionContainer(ContextId.GamePlay));

        protected override void Init()
        {
        }
    }
}
