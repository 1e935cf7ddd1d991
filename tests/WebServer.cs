using System.Net;

namespace Zell.Clankers.Tests;

internal static class WebServer
{
    /// <summary>Opens one on this machine; its prefix is its address. It can't be asked for any free port, so it tries some.</summary>
    internal static HttpListener Open()
    {
        for (var tries = 100; ; tries--)
        {
            var server = new HttpListener { Prefixes = { $"http://127.0.0.1:{Random.Shared.Next(20000, 60000)}/" } };
            try
            {
                server.Start();
                return server;
            }
            catch (HttpListenerException) when (tries > 0)
            {
                // The port is taken.
            }
        }
    }
}
