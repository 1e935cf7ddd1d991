using System.Diagnostics;
using Zell.Clankers.App;

namespace Zell.Clankers.Tests.App;

public sealed class ServerModulesTests
{
    private static readonly string[] Drawing = ["Zell.Clankers.Client", "Zell.Engine.Desktop", "SDL", "Silk", "Skia"];

    /// <summary>Machines that run matches have no graphics, and memory costs there.</summary>
    [Fact]
    public async Task AServerLoadsNothingThatDraws()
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
            while (await server.StandardError.ReadLineAsync().WaitAsync(TimeSpan.FromSeconds(60)) is { } line
                && !line.Contains("The server listens", StringComparison.Ordinal))
            {
            }

            // The level comes after that.
            await Task.Delay(500);
            var modules = File.ReadLines($"/proc/{server.Id}/maps").Where(line => line.EndsWith(".dll", StringComparison.Ordinal))
                .Select(Path.GetFileNameWithoutExtension).Distinct().ToList();
            Assert.Contains("Zell.Clankers.Match", modules);
            Assert.DoesNotContain(modules, name => Drawing.Any(name!.StartsWith));
        }
        finally
        {
            server.Kill();
        }
    }
}
