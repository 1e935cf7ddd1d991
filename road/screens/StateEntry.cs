using System.Collections;
using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>What happens when a screen is entered and left, whatever the screen is.</summary>
internal sealed class StateEntry
{
    private readonly Func<IEnumerator, Routine?> start;
    private ServerInfo? serverInfo;
    private ConnectionManager? connectionManager;
    private IBreadcrumbs? breadcrumbs;
    private Routine? waiting;
    private bool hasEntered;

    /// <summary>Waits on the state's own object, which stops with it.</summary>
    public StateEntry(Behaviour state) => start = state.StartRoutine;

    public StateEntry(IStaticLifecycleHub hub) => start = hub.StartStepRoutine;

    public bool CanUpdate => hasEntered && CanContinue;

    /// <summary>Nobody looks at a server.</summary>
    private bool CanContinue => serverInfo is { StartServer: true } || connectionManager is null || !connectionManager.IsErrorWindowVisible();

    public void Inject(ServerInfo info, ConnectionManager connection, IBreadcrumbs notes) =>
        (serverInfo, connectionManager, breadcrumbs) = (info, connection, notes);

    public void Enter(string state, string port, Action onEnter)
    {
        breadcrumbs?.Log($"Entering state {state} from port: {port}");
        hasEntered = false;
        waiting = start(WaitUntilCanEnter(onEnter));
    }

    public void Exit(string state, string? port)
    {
        breadcrumbs?.Log(port is null ? $"Exiting state {state}" : $"Exiting state {state} from port: {port}");
        waiting?.Stop();
    }

    private IEnumerator WaitUntilCanEnter(Action onEnter)
    {
        while (!CanContinue)
        {
            yield return null;
        }

        hasEntered = true;
        onEnter();
    }
}
