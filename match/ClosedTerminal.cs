using System.Runtime.InteropServices;

namespace Zell.Clankers.Matches;

/// <summary>The terminal in which the program runs was closed, or the line to it broke.</summary>
internal static class ClosedTerminal
{
    /// <summary>Windows ends a program as soon as it has heard that, and after 5 s in any case.</summary>
    private static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(4);

    public static PosixSignalRegistration Hear(Action tell) => PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal =>
    {
        signal.Cancel = true;
        tell();
        if (OperatingSystem.IsWindows())
        {
            Thread.Sleep(TimeToEnd);
        }
    });
}
