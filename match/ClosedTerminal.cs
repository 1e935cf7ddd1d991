using System.Runtime.InteropServices;

namespace Zell.Clankers.Matches;

/// <summary>Hears that the terminal was closed in which the program runs, or that the line to it broke.</summary>
internal sealed class ClosedTerminal : IDisposable
{
    /// <summary>Windows ends a program once it has heard that, and after 5 s in any case.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(4);

    private readonly ManualResetEventSlim ended = new();
    private readonly PosixSignalRegistration registration;

    public ClosedTerminal(Action tell) => registration = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal =>
    {
        signal.Cancel = true;
        tell();
        if (OperatingSystem.IsWindows())
        {
            ended.Wait(Patience);
        }
    });

    public void Dispose()
    {
        ended.Set();
        registration.Dispose();
    }
}
