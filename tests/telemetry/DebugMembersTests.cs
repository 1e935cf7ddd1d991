using System.Collections;
using Zell.Clankers.Matches;
using Zell.Debugging;
using Zell.Engine;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class DebugMembersTests : IDisposable
{
    private readonly Runtime runtime = new();

    public enum Size
    {
        Small,
        Large,
    }

    [CMDLabel(order: 2)]
    public int Clicks { get; private set; }

    [CMDToggle("Is on", order: 1, groupPath: "/Other")]
    public bool IsOn { get; set; }

    [CMDDropdown("Size", groupPath: "/Other")]
    private Size Chosen { get; set; }

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void MarkedMembersAreInTheMenuAndDoWhatTheirMarkSays()
    {
        var members = DebugMembers.Current;
        var own = members.Widgets.Count();
        members.Add(this);
        var widgets = members.Widgets.Where(widget => widget.ObjectInstance == this).ToArray();

        Assert.Equal([nameof(Count), "Size", "Is on", nameof(Clicks)], widgets.Select(widget => (widget as CMDValue)?.label ?? Name(widget)));
        Assert.Equal([0, false, 0], widgets.OfType<ICMDValueProvider>().Select(value => value.Value!));

        members.Remove(this);
        Assert.Equal(own, members.Widgets.Count());

        static string Name(CMDWidget widget) => widget is CMDValue value ? value.Member!.Name : ((CMDButton)widget).Method!.Name;
    }

    [Fact]
    public void CommandsAreCalledByNameWithTheirArgumentsAndTheLastRegisteredAnswers()
    {
        var members = DebugMembers.Current;
        members.Add(new DebugMembersTests());
        members.Add(this);

        Assert.Equal("Large 3 True", members.Execute("describe large 3 True"));
        Assert.Equal("", members.Execute("Describe"));
        Assert.Equal(1, Clicks);
        Assert.Throws<FormatException>(() => members.Execute("Describe huge 3 True"));
        Assert.Throws<ArgumentException>(() => members.Execute("Describe large"));
        Assert.False(members.CanExecute("Count"));
    }

    /// <summary>Else a slip of the hand leaves a game that stands still, or whose menu is gone.</summary>
    [Theory]
    [InlineData("AppSpeedSet NaN")]
    [InlineData("AppSpeedSet -1")]
    [InlineData("SetClientNetSimSettings -5 0 0")]
    [InlineData("SetClientNetSimSettings 0 0 101")]
    [InlineData("SetServerNetSimSettings 0 999999 0")]
    public void WhatMakesNoSenseChangesNothing(string command)
    {
        using var context = MultiplayerContext.FromContent();
        var before = State();
        DebugMembers.Current.Execute(command);
        Assert.Equal(before, State());

        string State() => $"{runtime.Time.TimeScale} {Of(context.ClientDriverConfiguration)} {Of(context.ServerDriverConfiguration)}";

        static string Of(MultiplayerDriverConfig line) =>
            $"{line.SimulatorPacketDelayMs} {line.SimulatorPacketJitterMs} {line.SimulatorPacketDropPercentage}";
    }

    [Theory]
    [InlineData(null)]
    [InlineData("/A", "/A")]
    [InlineData("/A/B/C", "/A", "/A/B", "/A/B/C")]
    public void GroupsStandInGroups(string? path, params string[] groups) => Assert.Equal(groups, CMDWidget.BreakIntoGroups(path));

    [CMDButton]
    private IEnumerator Count()
    {
        yield return null;
    }

    [CMDCommand]
    private string Describe()
    {
        Clicks++;
        return "";
    }

    [CMDCommand]
    private static string Describe(Size size, int count, bool isOn) => $"{size} {count} {isOn}";
}
