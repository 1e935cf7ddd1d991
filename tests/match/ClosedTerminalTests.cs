using System.Runtime.InteropServices;
using Zell.Clankers.Matches;

namespace Zell.Clankers.Tests.Matches;

public sealed class ClosedTerminalTests
{
    /// <summary>A game ends in order, a server plays on for who is there.</summary>
    [Fact]
    public void ABrokenLineToTheTerminalEndsNoProgramOnTheSpot()
    {
        // Windows has no such signal.
        if (!OperatingSystem.IsWindows())
        {
            Assert.EndsWith("game ends, server ends later", OtherProcess.Run(HangUp));
        }
    }

    private static string HangUp()
    {
        const int hangUp = 1;
        const int asUsual = 0;

        // Whoever starts the tests with "nohup" has told all programs that they start not to hear it.
        signal(hangUp, asUsual);
        using var game = new StopSignal();
        using var server = new ServerProcess();
        server.SayReady(5000);
        kill(Environment.ProcessId, hangUp);
        SpinWait.SpinUntil(() => game.IsGiven && server.IsEnding, TimeSpan.FromSeconds(20));
        return $"game {(game.IsGiven ? "ends" : "goes on")}, server {(server.MustEnd ? "ends" : server.IsEnding ? "ends later" : "goes on")}";
    }

    [DllImport("libc")]
    private static extern int kill(int process, int signal);

    [DllImport("libc")]
    private static extern nint signal(int signal, nint handler);
}
