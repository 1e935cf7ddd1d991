using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Matches;

/// <summary>Runs the program without a display, until it ends by itself or is told to stop.</summary>
public static class DedicatedServer
{
    private const int NeverBegan = 1;
    private const int BrokeOff = 2;

    /// <returns>
    /// 0 when the match is over, nobody came, or the server was told to stop; 1 when it never began; 2 when it broke off; 3 when the
    /// backend took no results.
    /// </returns>
    public static int Run()
    {
        using var runtime = new Runtime();
        runtime.Content.LoadScene("scenes/start").Now();
        var container = ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap);
        using var process = container.Resolve<ServerProcess>();
        var state = container.Resolve<BasicGameStateNotifier>();
        try
        {
            Timetable.Run(
                runtime,
                isPlaying: () => state.CurrentState == BasicGameStateNotifier.GameStates.InGame,
                isDone: () => process.MustEnd || runtime.ExitCode is not null);
        }
        catch (Exception exception)
        {
            EngineLog.Error("The server can't go on.", exception);
            runtime.End(NeverBegan);
        }

        var code = runtime.ExitCode ?? 0;
        return code == NeverBegan && process.IsReady ? BrokeOff : code;
    }
}
