using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Shows a client's connection over the match, in words and graphs, for as long as the state is there.</summary>
public sealed class HcNetClientDiagnosticsState(SceneObject uiPrefab) : IHcSessionState
{
    private readonly Borrowed borrowed = new();
    private SceneObject? uiInstance;

    public void InitState(IHcSession session)
    {
        uiInstance = SceneObject.Instantiate(uiPrefab);
        uiInstance.GetInChildren<HcNetClientDiagnosticsUI>()?.Initialize(session.GetSessionState<IHcNetClientSession>());
        session.QueueWorldModifier((_, context) => borrowed.System<HcNetClientDiagnosticsSystem>(context));
    }

    public void DestroyState(IHcSession session)
    {
        uiInstance?.OrNull()?.Destroy();
        borrowed.Return(session);
    }
}

/// <summary>Shows a server's connections over the match for as long as the state is there.</summary>
public sealed class HcNetServerDiagnosticsState(SceneObject uiPrefab) : IHcSessionState
{
    private SceneObject? uiInstance;

    public void InitState(IHcSession session)
    {
        uiInstance = SceneObject.Instantiate(uiPrefab);
        uiInstance.GetInChildren<HcNetServerDiagnosticsUI>()?.Initialize(session.GetSessionState<IHcNetServerSession>());
    }

    public void DestroyState(IHcSession session) => uiInstance?.OrNull()?.Destroy();
}
