using System.Net;

namespace Zell.Clankers.Backend.Limits;

/// <summary>Tells the log of those who were turned away, in one line a minute: a flood must not fill the disk.</summary>
internal sealed class Refusals(ILogger log)
{
    private const int BetweenLines = 60_000;

    private readonly Lock counting = new();
    private long nextLine;
    private int count;

    public void Add(IPAddress household)
    {
        lock (counting)
        {
            count++;
            var now = Environment.TickCount64;
            if (now < nextLine)
            {
                return;
            }

            log.LogWarning("Turned away since the last such line: {Count}. The latest came from {Address}.", count, household);
            (count, nextLine) = (0, now + BetweenLines);
        }
    }
}
