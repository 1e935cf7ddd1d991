using System.Diagnostics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Bench.Starting;

/// <summary>The game as a process of its own.</summary>
internal static class StartedProgram
{
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    /// <summary>The milliseconds until it writes a line with this sign. Then it is ended.</summary>
    internal static double Time(string dataFolder, string sign, string[] arguments)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "clankers"), arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["XDG_DATA_HOME"] = dataFolder },
        };
        if (!DesktopWindow.HasDisplay)
        {
            start.Environment["SDL_VIDEODRIVER"] = "offscreen";
        }

        var found = new TaskCompletionSource<long>(TaskCreationOptions.RunContinuationsAsynchronously);
        var last = "";
        var began = Stopwatch.GetTimestamp();
        using var process = Process.Start(start)!;
        process.OutputDataReceived += Look;
        process.ErrorDataReceived += Look;
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        try
        {
            return found.Task.Wait(Patience)
                ? Stopwatch.GetElapsedTime(began, found.Task.Result).TotalMilliseconds
                : throw new TimeoutException($"The program never said '{sign}'. Its last line: {last}");
        }
        finally
        {
            process.Kill();
            process.WaitForExit();
        }

        void Look(object sender, DataReceivedEventArgs line)
        {
            last = line.Data ?? last;
            if (line.Data?.Contains(sign, StringComparison.Ordinal) == true)
            {
                found.TrySetResult(Stopwatch.GetTimestamp());
            }
        }
    }
}
