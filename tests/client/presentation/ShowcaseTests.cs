using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Presentation;

public sealed class ShowcaseTests
{
    [Fact]
    public void EscapeEndsWhatHasNoScreenBeforeIt()
    {
        using var runtime = new Runtime();
        ModelFile.Register(runtime.Content);
        Assert.True(Showcase.Open("vehicles"));
        runtime.RunFrame(0.1f);
        Assert.Null(runtime.ExitCode);
        runtime.Devices.Keyboard.Press(Key.Escape);
        runtime.RunFrame(0.1f);
        Assert.Equal(0, runtime.ExitCode);
    }
}
