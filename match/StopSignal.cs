using System.Runtime.InteropServices;

namespace Zell.Clankers.Matches;

/// <summary>Hears when a terminal or the system tells the program to stop, so that it ends in order and saves what it should.</summary>
public sealed class StopSignal : IDisposable
{
    private readonly PosixSignalRegistration interrupted;
    private readonly PosixSignalRegistration terminated;
    private readonly PosixSignalRegistration closed;
    private volatile bool isGiven;

    public StopSignal()
    {
        interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        closed = ClosedTerminal.Hear(() => isGiven = true);
    }

    public bool IsGiven => isGiven;

    public void Dispose()
    {
        interrupted.Dispose();
        terminated.Dispose();
        closed.Dispose();
    }

    private void Stop(PosixSignalContext signal) => isGiven = signal.Cancel = true;
}
