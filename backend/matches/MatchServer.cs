using System.Diagnostics;
using System.Globalization;
using System.Net;

namespace Zell.Clankers.Backend.Matches;

/// <summary>The process of a match, from its start to its end.</summary>
internal sealed class MatchServer
{
    private const int LinesKept = 20;

    private readonly Process process;
    private readonly BackendAddress address;
    private readonly TaskCompletionSource<bool> ready = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly TaskCompletionSource end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly Queue<string> lastLines = [];

    private MatchServer(Process process, BackendAddress address) => (this.process, this.address) = (process, address);

    /// <summary>Another machine, if the server was started there.</summary>
    public IPAddress? Elsewhere { get; private set; }

    public ushort Port { get; private set; }

    public int ProcessId => process.Id;

    public long Match { get; init; }

    /// <summary>In milliseconds of Unix time.</summary>
    public long Began { get; private set; }

    /// <summary>Its end is no fault of its own.</summary>
    public bool IsStopped { get; private set; }

    /// <summary>What it wrote last, for whoever looks for the reason of its end.</summary>
    public string LastWords
    {
        get
        {
            lock (lastLines)
            {
                return string.Join(Environment.NewLine, lastLines);
            }
        }
    }

    /// <param name="match">Its number.</param>
    /// <param name="command">The program and its first arguments.</param>
    public static MatchServer Start(long match, IReadOnlyList<string> command, IEnumerable<string> arguments, string crashes, BackendAddress address)
    {
        var start = new ProcessStartInfo(command[0], [.. command.Skip(1), .. arguments])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            CreateNoWindow = true,   // or on Windows matches end with the window of the backend
        };

        // Else a processor with large caches lets each match keep as much garbage as fits into them.
        start.Environment.TryAdd("DOTNET_GCgen0size", "0x200000");
        if (!OperatingSystem.IsWindows())
        {
            // At a crash in native code the runtime leaves the frames of all threads there. On Windows it would write the whole memory.
            start.Environment["DOTNET_DbgEnableMiniDump"] = "1";
            start.Environment["DOTNET_EnableCrashReportOnly"] = "1";
            start.Environment["DOTNET_DbgMiniDumpName"] = Path.Combine(crashes, "%p");
        }

        var server = new MatchServer(new Process { StartInfo = start, EnableRaisingEvents = true }, address) { Match = match };
        server.process.OutputDataReceived += (_, line) => server.Read(line.Data);
        server.process.ErrorDataReceived += (_, line) => server.Read(line.Data);
        server.process.Exited += (_, _) =>
        {
            server.ready.TrySetResult(false);
            server.end.TrySetResult();
        };
        server.process.Start();
        server.Began = new DateTimeOffset(server.process.StartTime).ToUnixTimeMilliseconds();
        server.process.BeginOutputReadLine();
        server.process.BeginErrorReadLine();
        return server;
    }

    /// <summary>Whether players can join, once that is known.</summary>
    public async Task<bool> IsReady(TimeSpan patience)
    {
        var first = await Task.WhenAny(ready.Task, Task.Delay(patience));
        return first == ready.Task && ready.Task.Result;
    }

    /// <summary>Ends the process and whatever it started.</summary>
    public void Stop()
    {
        IsStopped = true;
        try
        {
            process.Kill(entireProcessTree: true);
        }
        catch (InvalidOperationException)
        {
            // It has ended by itself.
        }
    }

    /// <summary>Done when the process ends, whatever it leaves running.</summary>
    public Task End => end.Task;

    /// <summary>Known after the end. Its last words may still be on their way then, or never come where something else holds the line.</summary>
    public async Task<int> GetExitCode()
    {
        await Task.WhenAny(process.WaitForExitAsync(), Task.Delay(TimeSpan.FromSeconds(1)));
        return process.ExitCode;
    }

    public string AddressFor(MatchTicket ticket) => $"{Elsewhere?.ToString() ?? address.ForPlayer(ticket.ReachedAt)}:{Port.ToString(CultureInfo.InvariantCulture)}";

    /// <summary>Looks for "ready PORT" or "ready ADDRESS:PORT".</summary>
    private void Read(string? line)
    {
        if (line is null)
        {
            return;
        }

        lock (lastLines)
        {
            lastLines.Enqueue(line.Length > 500 ? line[..500] : line);
            if (lastLines.Count > LinesKept)
            {
                lastLines.Dequeue();
            }
        }

        const string word = "ready ";
        if (ready.Task.IsCompleted || !line.StartsWith(word, StringComparison.Ordinal))
        {
            return;
        }

        var place = line[word.Length..].Trim();
        if (ushort.TryParse(place, NumberStyles.None, CultureInfo.InvariantCulture, out var port))
        {
            Port = port;
            ready.TrySetResult(true);
        }
        else if (IPEndPoint.TryParse(place, out var elsewhere) && elsewhere is { AddressFamily: System.Net.Sockets.AddressFamily.InterNetwork, Port: > 0 })
        {
            (Elsewhere, Port) = (elsewhere.Address, (ushort)elsewhere.Port);
            ready.TrySetResult(true);
        }
    }
}
