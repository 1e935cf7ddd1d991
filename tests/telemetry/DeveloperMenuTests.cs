using System.Globalization;
using System.Numerics;
using Orvane.Core;
using Zell.Clankers.Tests.Canvas;
using Zell.Debugging;
using Zell.Engine.Devices;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class DeveloperMenuTests : CanvasFixture
{
    private readonly RecordingPainter painter = new();
    private readonly Tool tool = new();

    public DeveloperMenuTests()
    {
        Runtime.Loop.Append(FramePhase.Render, null, () =>
        {
            painter.Calls.Clear();
            Runtime.Canvases.Paint(painter);
        });
        new SceneObject("menu").Add<DeveloperMenu>();
        DebugMembers.Current.Add(tool);
        Press(Key.F4);
    }

    [Fact]
    public void CommandsAreWrittenOneAfterAnotherAndAnswerOnTheScreen()
    {
        Click(200, 30);
        foreach (var line in new[] { "Double 4", "Double many", "Double 5" })
        {
            Runtime.Devices.Keyboard.Type(line);
            Runtime.RunFrame(0);
            Press(Key.Return);
        }

        Assert.Equal(["8", "'many' is no Int32.", "10"], Texts().Intersect(["8", "10", "'many' is no Int32."]));
        Assert.True(Runtime.Devices.Keyboard.WantsText);

        Press(Key.F4);
        Assert.Empty(Texts());
        Assert.False(Runtime.Devices.Keyboard.WantsText);
    }

    [Fact]
    public void PlayersHaveNone()
    {
        Press(Key.F4);
        var configuration = new SceneObject("configuration") { IsActive = false };
        configuration.Add<ConfigurationProvider>().Configs = [new ServerConfiguration { Environment = "LIVE" }];
        configuration.SetActive(true);
        Press(Key.F4);
        Assert.Empty(Texts());
    }

    [Fact]
    public void InASmallWindowTheWheelBringsWhatHasNoRoom()
    {
        Runtime.Devices.Display.Resize(640, 400);
        for (var i = 0; i < 20; i++)
        {
            DebugMembers.Current.Add(new Tool());
        }

        var last = new Tool();
        DebugMembers.Current.Add(last);
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
        PressLast();
        Assert.False(last.IsPressed);

        Mouse.Turn(-20);
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
        PressLast();
        Assert.True(last.IsPressed);
    }

    [Fact]
    public void SomeThingsAreShownOnlyWhileTheyMakeSense()
    {
        Assert.DoesNotContain("Repair", Texts());
        tool.IsBroken = true;
        Runtime.RunFrame(0);
        Assert.Contains("Repair", Texts());
    }

    [Theory]
    [InlineData(0.25f)]
    [InlineData(6)]
    public void ASpeedBetweenOrBeyondTheStepsOfItsSliderStaysWhileTheMenuIsOpen(float speed)
    {
        Runtime.Time.TimeScale = speed;
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
        Assert.Equal(speed, Runtime.Time.TimeScale);
    }

    private IEnumerable<string> Texts() =>
        painter.Calls.Where(call => call.StartsWith("text ", StringComparison.Ordinal)).Select(call => call[5..call.LastIndexOf(' ')]);

    /// <summary>Clicks on the face of the lowest button of that name; what is drawn before its text.</summary>
    private void PressLast()
    {
        var corner = painter.Calls[painter.Calls.FindLastIndex(call => call.StartsWith("text Press ", StringComparison.Ordinal)) - 1]
            .Split(' ')[1].Split(',');
        var place = Array.ConvertAll(corner, number => float.Parse(number, CultureInfo.InvariantCulture));
        Mouse.MoveTo(new Vector2(place[0] + 5, 400 - place[1] - 5));
        Mouse.Press(MouseButton.Left);
        Runtime.RunFrame(0);
        Mouse.Release(MouseButton.Left);
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
    }

    private void Press(Key key)
    {
        Runtime.Devices.Keyboard.Press(key);
        Runtime.Devices.Keyboard.Release(key);
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
    }

    private sealed class Tool
    {
        public bool IsBroken { get; set; }

        internal bool IsPressed { get; private set; }

        [CMDCommand]
        public static int Double(int number) => 2 * number;

        [CMDButton("Press", groupPath: "Tools")]
        public void BePressed() => IsPressed = true;

        [CMDButton(groupPath: "Tools", isVisibleFunc: nameof(IsBroken))]
        public void Repair() => IsBroken = false;
    }
}
