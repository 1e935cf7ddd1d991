using System.Runtime.InteropServices;

namespace Zell.Clankers.Matches;

/// <summary>
/// What a server and whoever started it tell each other. A first request to end only asks it to begin nothing more; a second one ends
/// it at once, in order.
/// </summary>
public sealed class ServerProcess : IDisposable
{
    private readonly PosixSignalRegistration interrupted;
    private readonly PosixSignalRegistration terminated;
    private readonly PosixSignalRegistration closed;
    private int requests;

    public ServerProcess()
    {
        interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, signal => Stop(signal, isFromTerminal: true));
        terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => Stop(signal, isFromTerminal: false));

        // Nobody wants a line to break: who plays plays on. Windows leaves no time for that.
        closed = ClosedTerminal.Hear(() => Stop(isFromTerminal: OperatingSystem.IsWindows()));
    }

    /// <summary>
    /// Whether a matchmaker has given it a single match, which it then plays to its end. A terminal interrupts such a server together
    /// with the backend that started it.
    /// </summary>
    public bool PlaysOneMatch { get; set; }

    /// <summary>Whether players could join at any time.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Whether no further match may begin.</summary>
    public bool IsEnding => requests > 0;

    /// <summary>Whether the program must end now.</summary>
    public bool MustEnd => requests > 1 || (requests > 0 && !IsReady);

    /// <summary>Tells on standard output, where nothing else stands, that players can join.</summary>
    public void SayReady(int port)
    {
        if (!IsReady)
        {
            IsReady = true;
            Console.Out.WriteLine($"ready {port}");
        }
    }

    public void Dispose()
    {
        interrupted.Dispose();
        terminated.Dispose();
        closed.Dispose();
    }

    internal void Stop(bool isFromTerminal) => Interlocked.Add(ref requests, isFromTerminal && !PlaysOneMatch ? 2 : 1);

    private void Stop(PosixSignalContext signal, bool isFromTerminal)
    {
        signal.Cancel = true;
        Stop(isFromTerminal);
    }
}
