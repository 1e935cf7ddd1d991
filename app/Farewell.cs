using Zell.Engine.Desktop;

namespace Zell.Clankers.App;

/// <summary>Tells the player why the game closes.</summary>
internal sealed class Farewell(DesktopWindow window)
{
    private readonly Lock saying = new();
    private bool isSaid;

    /// <summary>From now on also where another thread breaks: the runtime then ends the program, without the main loop.</summary>
    public void Watch() => AppDomain.CurrentDomain.UnhandledException += (_, _) => Say();

    /// <summary>Once; who comes second waits until it is read.</summary>
    public void Say()
    {
        lock (saying)
        {
            if (!isSaid)
            {
                isSaid = true;
                window.Tell("Something went wrong, so the game has to close; a report of it is kept.\nIf that happens again and again, please install the game again.");
            }
        }
    }
}
