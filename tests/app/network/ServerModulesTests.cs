using System.Diagnostics;
using Zell.Clankers.App;

namespace Zell.Clankers.Tests.App;

public sealed class ServerModulesTests
{
    private static readonly string[] Ours = ["clankers", "Zell", "Orvane", "SDL", "Silk", "Skia"];

    /// <summary>Machines that run matches have no graphics, and memory costs there.</summary>
    [Fact]
    public void AServerLoadsNothingThatDraws()
    {
        if (!OperatingSystem.IsLinux())
        {
            // Only there a program can tell what another one has loaded.
            return;
        }

        var start = new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet")
        {
            ArgumentList = { typeof(Game).Assembly.Location, "-startServer", "-serverPort", "0" },
            RedirectStandardError = true,
        };
        using var server = Process.Start(start)!;
        try
        {
            while (server.StandardError.ReadLine() is { } line && !line.Contains("The server listens", StringComparison.Ordinal))
            {
            }

            // The level comes after that.
            Thread.Sleep(500);
            var modules = File.ReadLines($"/proc/{server.Id}/maps").Where(line => line.EndsWith(".dll", StringComparison.Ordinal))
                .Select(Path.GetFileNameWithoutExtension).Where(name => Ours.Any(name!.StartsWith)).Distinct().Order(StringComparer.Ordinal);
            Assert.Equal(["Zell.Clankers.Game", "Zell.Clankers.Match", "Zell.Engine", "Zell.Halcyon", "clankers"], modules);
        }
        finally
        {
            server.Kill();
        }
    }
}
