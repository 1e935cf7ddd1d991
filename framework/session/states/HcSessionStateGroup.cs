namespace Zell.Halcyon.Session;

/// <summary>Several states that come and go as one, each time from the first to the last.</summary>
public class HcSessionStateGroup(params IHcSessionState[] childStates) : IHcSessionState
{
    public virtual void InitState(IHcSession session)
    {
        foreach (var child in childStates)
        {
            child.InitState(session);
        }
    }

    public virtual void DestroyState(IHcSession session)
    {
        var failures = new Failures();
        foreach (var child in childStates)
        {
            failures.Catch(() => child.DestroyState(session));
        }

        failures.Throw();
    }
}
