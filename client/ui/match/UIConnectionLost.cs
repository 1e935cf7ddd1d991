using Zell.Clankers.Presentation;
using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Ui;

/// <summary>Says that the match stands still because nothing comes from the server any more; it goes by itself when news comes.</summary>
public sealed class UIConnectionLost : Behaviour
{
    private const float Patience = 2;

    /// <summary>A frame that took longer says nothing about the line.</summary>
    private const float LongestFrame = 0.1f;

    public GameObserverBehaviour observer = null!;

    public SceneObject notice = null!;

    private HcNetClientSystem? client;
    private uint newestTick;
    private float silence;

    protected override void OnStart() => client = observer.HalcyonSession?.SimulationWorld.Find<HcNetClientSystem>();

    protected override void OnUpdate()
    {
        if (client is null || observer.HalcyonSession is not { IsInitialised: true } session)
        {
            return;
        }

        var tick = session.EntityManager.Singleton<HcNetClientTime>().lastValidatedTick;
        var isWaiting = tick != 0 && tick == newestTick;
        silence = isWaiting ? silence + MathF.Min(Runtime.Current.Time.DeltaTime, LongestFrame) : 0;
        newestTick = tick;
        notice.SetActive(silence > Patience);
    }
}
