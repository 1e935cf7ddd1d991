namespace Zell.Halcyon.Session;

/// <summary>A piece of a session's content: its rules, its level, its presentation. It lives from being added to being removed.</summary>
public interface IHcSessionState
{
    void InitState(IHcSession session);

    void DestroyState(IHcSession session);
}

public interface IHcSessionStateFactory
{
    IHcSessionState Create();
}
