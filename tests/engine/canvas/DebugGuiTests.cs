using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Canvas;

public sealed class DebugGuiTests : CanvasFixture
{
    [Fact]
    public void AMarkOnAMemberBringsItToTheScreenUntilItsObjectGoes()
    {
        var watched = new SceneObject("Car").Add<Watched>();
        watched.Speed = 7;
        Runtime.RunFrame(0.1f);
        Assert.Equal(["Car Gear: 3", "Speed 0 to 7"], Paint());

        watched.Owner.Destroy();
        Runtime.RunFrame(0.1f);
        Assert.Empty(Paint());
    }

    [Fact]
    public void LinesStandBelowEachOther()
    {
        DebugGUI.LogPersistent(this, "stays");
        Assert.Equal(["stays"], Paint());
        DebugGUI.Log("goes");
        Assert.Equal(["stays", "-------------------", "goes"], Paint());

        DebugGUI.Instance.displayLogs = false;
        Assert.Empty(Paint());
    }

    private List<string> Paint()
    {
        var painter = new RecordingPainter();
        Runtime.Canvases.Paint(painter);
        return [.. painter.Calls.Where(call => call.StartsWith("text ", StringComparison.Ordinal)).Select(call => call[5..call.LastIndexOf(' ')])];
    }

    private sealed class Watched : Behaviour
    {
        [DebugGUIPrint]
        private int Gear => 3;

        [DebugGUIGraph(min: 0, max: 1)]
        public float Speed { get; set; }
    }
}
