using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Microsoft.Data.Sqlite;
using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Reports;
using Zell.Clankers.Backend.Storage;
using Zell.Clankers.Matchmaking;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Starts a process for each match and watches it to its end.</summary>
internal sealed class MatchServers(
    MatchRecords matches, AccountTable accounts, SigningKeys keys, BackendAddress address, DataFolders folders, ReportStore reports,
    IConfiguration configuration, ILogger<MatchServers> log)
{
    private const int Tries = 2;

    private readonly Lock changing = new();
    private readonly HashSet<int> ports = [];
    private readonly IReadOnlyList<string> command = ServerCommand.From(configuration);
    private readonly string folder = folders.Folder("servers");
    private readonly int most = configuration.GetValue("Servers:AtMost", 8);
    private readonly int firstPort = configuration.GetValue("Servers:Port", 5100);
    private readonly TimeSpan patience = TimeSpan.FromSeconds(configuration.GetValue("Servers:ReadySeconds", 20.0));
    private readonly TimeSpan longest = TimeSpan.FromMinutes(configuration.GetValue("Servers:Minutes", 60.0));
    private int running;

    /// <summary>How many places one home gets as long as others wait.</summary>
    public int ShareOfOne => Math.Max(1, most / 4);

    /// <summary>Whether only the last quarter of the places is free, which is kept for homes that have less than their share.</summary>
    public bool IsNearlyFull
    {
        get
        {
            lock (changing)
            {
                return running >= most - (most / 4);
            }
        }
    }

    /// <summary>Takes one of the places for matches, if one is free. <see cref="Start"/> uses it.</summary>
    public bool TryReserve()
    {
        lock (changing)
        {
            if (running >= most)
            {
                return false;
            }

            running++;
            return true;
        }
    }

    /// <summary>Finds the matches again that were running when this program ended.</summary>
    public async Task Adopt()
    {
        foreach (var (match, processId, began) in matches.Unended())
        {
            if (Find(processId, began) is not { } process)
            {
                try
                {
                    await matches.End(match, null);
                    await reports.TakeCrashOfServer(folder, processId, match);
                }
                catch (SqliteException exception)
                {
                    // On a full disk that waits for the next start.
                    log.LogWarning("The end of match {Match} can't be stored: {Reason}", match, exception.Message);
                }

                continue;
            }

            log.LogInformation("Match {Match} goes on: {Players}", match, matches.Describe(match));
            lock (changing)
            {
                running++;
            }

            _ = Watch(match, 0, began, async () =>
            {
                await WaitForEnd(match, process.WaitForExitAsync(), () => process.Kill(entireProcessTree: true));
                await reports.TakeCrashOfServer(folder, processId, match);
                return null;
            });
        }
    }

    /// <summary>Starts the server of a match.</summary>
    /// <returns>The server, once players can join; none if there is no way.</returns>
    public async Task<MatchServer?> Start(IReadOnlyList<MatchTicket> players)
    {
        MatchServer? server = null;
        long match = 0;
        var port = 0;
        try
        {
            match = await matches.Create(players[0].Kind, players);
            for (var i = 0; i < Tries && server is null; i++)
            {
                port = TakePort();
                try
                {
                    server = await Try(match, port, players);
                }
                finally
                {
                    if (server is null)
                    {
                        ReturnPort(port);
                    }
                }
            }
        }
        finally
        {
            if (server is null)
            {
                Return(0);
                if (match != 0)
                {
                    await matches.End(match, null);
                }
            }
        }

        if (server is not null)
        {
            _ = Watch(match, port, server.Began, async () =>
            {
                await WaitForEnd(match, server.End, server.Stop);
                var code = await server.GetExitCode();
                if (server.IsStopped)
                {
                    log.LogInformation("Match {Match} is called off.", match);
                }
                else if (code != 0)
                {
                    log.LogWarning("The server of match {Match} said last:{Line}{Words}", match, Environment.NewLine, server.LastWords);
                }

                await reports.TakeCrashOfServer(folder, server.ProcessId, match);
                return code;
            });
            var place = server.AddressFor(players[0]);
            await matches.NoteAddress(match, place);
            log.LogInformation("Match {Match} starts at {Place}: {Players}", match, place, matches.Describe(match));
        }

        return server;
    }

    private static Process? Find(int processId, long began)
    {
        try
        {
            // Ids are used again; the moment of the start tells whether it is the same process.
            var process = Process.GetProcessById(processId);
            return Math.Abs(new DateTimeOffset(process.StartTime).ToUnixTimeMilliseconds() - began) < 2000 ? process : null;
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException or System.ComponentModel.Win32Exception)
        {
            return null;
        }
    }

    private async Task<MatchServer?> Try(long match, int port, IReadOnlyList<MatchTicket> players)
    {
        var file = Path.Combine(folder, $"{match}.json");
        MatchServer? server = null;
        var isReady = false;
        try
        {
            DataFolders.WriteSecret(file, Describe(match, players).ToBytes());
            string[] arguments = ["-startServer", "-serverPort", port.ToString(CultureInfo.InvariantCulture), "-serverjson", file];
            server = MatchServer.Start(match, command, arguments, folder, address);
            await matches.NoteServer(match, server.ProcessId, server.Began);
            isReady = await server.IsReady(patience);
            if (!isReady)
            {
                log.LogWarning("The server of match {Match} doesn't get ready. It said last:{Line}{Words}", match, Environment.NewLine, server.LastWords);
            }
        }
        catch (Exception exception) when (exception is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            log.LogError("'{Command}' can't be started: {Reason}", string.Join(' ', command), exception.Message);
        }
        finally
        {
            if (!isReady)
            {
                server?.Stop();
                File.Delete(file);
            }
        }

        return isReady ? server : null;
    }

    private ServerFile Describe(long match, IReadOnlyList<MatchTicket> players)
    {
        // Developers' matches take anybody in and bring nothing.
        var isOpen = players[0].Kind.IsForDevelopers;
        return new ServerFile
        {
            MatchId = isOpen ? 0 : match,
            ServerUrl = address.ForServer(match),
            Secret = keys.Of(match),
            Players = isOpen ? [] : [.. players.Select(DescribePlayer)],
        };
    }

    private ServerFile.Player DescribePlayer(MatchTicket ticket)
    {
        var account = accounts.Read(ticket.Player);
        return new ServerFile.Player
        {
            Name = account.Name,
            Token = ticket.Token.ToString(),
            CoreUserId = ticket.Player,
            FunnelId = ticket.Funnel,
            Vehicles = account.Vehicles.ToDictionary(vehicle => (int)vehicle.Key, vehicle => vehicle.Value.Level),
        };
    }

    /// <summary>A server that hangs would keep its place for ever.</summary>
    private async Task WaitForEnd(long match, Task end, Action stop)
    {
        try
        {
            await end.WaitAsync(longest);
        }
        catch (TimeoutException)
        {
            log.LogWarning("The server of match {Match} is stopped, since it still runs after {Minutes} minutes.", match, longest.TotalMinutes);
            stop();
            await end;
        }
    }

    /// <param name="match">Its number.</param>
    /// <param name="port">Is free again once it ends; 0 for none.</param>
    /// <param name="began">When its server was started, in milliseconds of Unix time.</param>
    /// <param name="end">Waits for the end, and tells the exit code if it is known.</param>
    private async Task Watch(long match, int port, long began, Func<Task<int?>> end)
    {
        try
        {
            var code = await end();
            await matches.End(match, code);
            log.LogInformation(
                "Match {Match} ended after {Seconds:0} s with exit code {Code}: {Players}",
                match, (DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() - began) / 1000d, code?.ToString(CultureInfo.InvariantCulture) ?? "unknown", matches.Describe(match));
        }
        catch (Exception exception)
        {
            log.LogError(exception, "Match {Match} was lost sight of.", match);
        }
        finally
        {
            Return(port);
            File.Delete(Path.Combine(folder, $"{match}.json"));
        }
    }

    private int TakePort()
    {
        lock (changing)
        {
            for (var port = firstPort; firstPort != 0 && port <= ushort.MaxValue; port++)
            {
                if (!ports.Contains(port) && IsFree(port))
                {
                    ports.Add(port);
                    return port;
                }
            }

            // The server itself takes any free one.
            return 0;
        }
    }

    private static bool IsFree(int port)
    {
        try
        {
            using var probe = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            probe.Bind(new IPEndPoint(IPAddress.Any, port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    private void ReturnPort(int port)
    {
        lock (changing)
        {
            ports.Remove(port);
        }
    }

    /// <summary>Gives a place for a match back.</summary>
    private void Return(int port)
    {
        lock (changing)
        {
            ports.Remove(port);
            running--;
        }
    }
}
