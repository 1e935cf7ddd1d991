using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Tests.Sound;

public sealed class SoundPlayerTests
{
    /// <summary>Also not while the sounds are still on their way.</summary>
    [Fact]
    public void ASoundThatNobodyHasIsToldOnce()
    {
        using var runtime = new Runtime();
        var told = new List<string>();
        void Listen(LogEntry entry) => told.Add(entry.Message);
        EngineLog.WrittenOnThisThread += Listen;
        runtime.Sounds.Load();
        for (var frame = 0; frame < 2000 && told.Count == 0; frame++)
        {
            runtime.Sounds.Play("screen.card");
            runtime.Sounds.Play("screen.crad");
            runtime.Sounds.Play("");
            Thread.Sleep(5);
            runtime.RunFrame(1 / 60f);
        }

        runtime.Sounds.Play("screen.crad");
        runtime.Sounds.PlayEngine("raecr", default);
        EngineLog.WrittenOnThisThread -= Listen;
        Assert.Equal(["There is no sound 'screen.crad'.", "There is no sound 'raecr'."], told);
    }
}
