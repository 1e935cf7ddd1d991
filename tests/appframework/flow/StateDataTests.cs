/*
 * Checks how values are converted, held and handed out: texts become typed values, dynamic data is
 * shared between a child state and its parent, and configuration reaches the marked properties of
 * a logic. xUnit makes a new instance for each test, so parent and child start empty. They have
 * separate contexts, so what the child finds of the parent's comes through the parent link.
 */
using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

public class StateDataTests
{
    private readonly State parent = new("parent", 0, 0, false, null, new StateMachineContext(null, null), null);
    private readonly State child;

    public StateDataTests() => child = new State("child", 0, 0, false, null, new StateMachineContext(null, null), parent);

    /// <summary>
    /// Null means that the text can't be converted. The comma in 1,5 counts as a group separator,
    /// which gives 15; 70000 is above 65535, the largest ushort; and DateTime is refused as a type.
    /// </summary>
    public static TheoryData<Type, string, object?> Texts => new()
    {
        { typeof(float), "1.5", 1.5f },
        { typeof(float), "1,5", 15f },
        { typeof(int), " -12 ", -12 },
        { typeof(ushort), "70000", null },
        { typeof(bool), "TRUE", true },
        { typeof(bool), "1", null },
        { typeof(char), "ab", null },
        { typeof(string), "ab", "ab" },
        { typeof(DayOfWeek), "friDAY", DayOfWeek.Friday },
        { typeof(DayOfWeek), "someday", null },
        { typeof(DateTime), "2025-01-01", null },
    };

    [Theory]
    [MemberData(nameof(Texts))]
    public void TextsBecomeValuesInAnyLanguage(Type type, string text, object? expected) =>
        Assert.Equal(expected, SimpleStringTypeConverter.Convert(type, text));

    [Fact]
    public void ChildrenFindWhatTheirParentsHold()
    {
        parent.SetDynamicData("speed", 1, lookInParent: false);
        // The parent holds speed, so the 2 replaces the 1 up there; nobody holds name, so it stays
        // with the child.
        child.SetDynamicData("speed", 2, lookInParent: true);
        child.SetDynamicData("name", "own", lookInParent: true);
        Assert.Equal((2, 2), (parent.GetDynamicData("speed"), child.GetDynamicData("speed")));
        Assert.Equal((null, "own"), (parent.GetDynamicData("name"), child.GetDynamicData("name")));

        // Without a key the value is stored under its type, here string.
        parent.SetDynamicData("words", lookInParent: false);
        Assert.Equal("words", child.GetDynamicData<string>());
        // The child's own entry hides the parent's, and as 3 is no string, the typed lookup gives
        // null.
        child.SetDynamicData(typeof(string), 3, lookInParent: false);
        Assert.Null(child.GetDynamicData<string>());
    }

    [Fact]
    public void ListsAndMapsGrowWhereTheyAre()
    {
        parent.AddDynamicData("list", "a", lookInParent: false);
        child.AddDynamicData("list", "b", lookInParent: true);
        Assert.Equal(["a", "b"], child.GetDynamicDataList("list")!);
        // Setting replaces the list by a single value, and the next Add makes a list of both.
        parent.SetDynamicData("list", "c", lookInParent: false);
        parent.AddDynamicData("list", "d", lookInParent: false);
        Assert.Equal(["c", "d"], parent.GetDynamicDataList("list")!);

        // Keyed values don't join a list: a map takes its place, and the old items are gone.
        parent.AddKeyedDynamicData("list", "key", 1, lookInParent: false);
        child.AddKeyedDynamicData("list", "other", 2, lookInParent: true);
        Assert.Null(parent.GetDynamicDataList("list"));
        Assert.Equal([1, 2], child.GetDynamicDataKeyed("list")!.Values);
    }

    [Fact]
    public void LogicGetsItsConfigurationOrTheDefault()
    {
        var logic = new Logic();
        StateMachineStateConfigRegistry.AssignStateConfig(
            new Dictionary<string, State.StateConfigItem>
            {
                ["Count"] = new(typeof(string), "4"),
                ["Day"] = new(typeof(DayOfWeek), DayOfWeek.Sunday),
                ["Size"] = new(typeof(int), 7),
                ["Unmarked"] = new(typeof(int), 1),
            },
            logic);
        // The text 4 becomes a number, the int for Size isn't taken for a float, so the default
        // counts, and Unmarked stays 0 without the attribute. Records compare by value, so one
        // check covers all the properties.
        Assert.Equal(new Logic { Count = 4, Day = DayOfWeek.Sunday, Size = 2.5f, Word = "none" }, logic);
    }

    private sealed record Logic
    {
        [StateConfig]
        public int Count { get; init; }

        [StateConfig]
        public DayOfWeek Day { get; init; }

        [StateConfig(DefaultValue = "2.5")]
        public float Size { get; init; }

        [StateConfig(DefaultValue = "none")]
        public string? Word { get; init; }

        public int Unmarked { get; init; }
    }
}
