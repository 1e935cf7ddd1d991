using System.Collections;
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
    public void MarkedMembersAreFoundByGroupAndDoWhatTheirMarkSays()
    {
        DebugMembers.Current.Add(this);
        Assert.Equal(["Count, Clicks: 0", "Size: Small, Is on: False"], Describe());

        foreach (var member in DebugMembers.Current.Groups.SelectMany(group => group).ToList())
        {
            member.Click();
        }

        runtime.RunFrame(0.1f);
        Assert.Equal(["Count, Clicks: 1", "Size: Large, Is on: True"], Describe());

        DebugMembers.Current.Remove(this);
        Assert.Empty(DebugMembers.Current.Groups);
    }

    [CMDButton]
    private IEnumerator Count()
    {
        yield return null;
        Clicks++;
    }

    private static IEnumerable<string> Describe() =>
        DebugMembers.Current.Groups.Select(group => string.Join(", ", group.Select(member => member.Describe())));
}
