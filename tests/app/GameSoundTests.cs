using System.Diagnostics;
using Zell.Clankers.App;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.App;

[Trait("Needs", "Graphics")]
public sealed class GameSoundTests
{
    /// <summary>The program in its window, with a file in the place of a sound card.</summary>
    [Fact]
    public void TheGameIsHeard()
    {
        if (!OperatingSystem.IsLinux())
        {
            // Elsewhere it would play with the account of whoever runs the tests.
            return;
        }

        using var home = DataFolder.Temporary();
        home.Write("heard", "");
        using var game = Process.Start(new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet")
        {
            ArgumentList = { typeof(Game).Assembly.Location, "-level", "playground" },
            Environment =
            {
                ["XDG_DATA_HOME"] = home.Path, ["SDL_VIDEODRIVER"] = "offscreen", ["SDL_AUDIODRIVER"] = "disk", ["SDL_AUDIO_DISK_OUTPUT_FILE"] = home.PathOf("heard"),
            },
        })!;
        try
        {
            Assert.True(SpinWait.SpinUntil(() => File.ReadAllBytes(home.PathOf("heard")).AsSpan().ContainsAnyExcept((byte)0), TimeSpan.FromMinutes(5)));
        }
        finally
        {
            game.Kill();
            game.WaitForExit();
        }
    }
}
