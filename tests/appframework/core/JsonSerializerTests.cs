/*
 * Pins down the JSON text that the serializer writes and what it reads back. Values pairs objects
 * with their exact text, and the other tests cover a round trip and the indented format. The
 * private classes at the end supply the cases of inherited, renamed, ignored and unmarked members.
 */
using System.Runtime.Serialization;
using Orvane.Core;

namespace Zell.Clankers.Tests.Core;

public class JsonSerializerTests
{
    /// <summary>
    /// A char is written as its code, so 'A' gives 65, and NaN and infinity become null. A
    /// dictionary whose keys are not strings gives an empty object. In the last case Derived's own
    /// fields precede the inherited ones, and the null Items is left out, although a null
    /// dictionary entry is written.
    /// </summary>
    public static TheoryData<object?, string> Values => new()
    {
        { null, "null" },
        { "say \"hi\"\t\\\u0001é/", "\"say \\\"hi\\\"\\t\\\\\\u0001é/\"" },
        { 'A', "65" },
        { -3L, "-3" },
        { 0.1f, "0.1" },
        { 1e20, "1E+20" },
        { float.NaN, "null" },
        { double.PositiveInfinity, "null" },
        { 1.50m, "1.50" },
        { new DateTime(2026, 12, 23, 1, 2, 3, DateTimeKind.Utc), "\"2026-12-23T01:02:03.0000000Z\"" },
        { TimeSpan.FromSeconds(90), "\"00:01:30\"" },
        { Guid.Empty, "\"00000000-0000-0000-0000-000000000000\"" },
        { new Uri("http://a/b?c"), "\"http://a/b?c\"" },
        { new HashSet<int> { 3 }, "[3]" },
        { true, "true" },
        { DayOfWeek.Friday, "\"Friday\"" },
        { new[] { 1, 2 }, "[1,2]" },
        { new Dictionary<string, object?> { ["a\"b"] = null, ["c"] = 1 }, "{\"a\\\"b\":null,\"c\":1}" },
        { new Dictionary<int, int> { [1] = 2 }, "{}" },
        { new Derived { Own = 1, Inherited = "x" }, "{\"Own\":1,\"renamed\":2,\"Inherited\":\"x\",\"Marked\":4}" },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void StoredFilesRelyOnTheExactText(object? value, string expected) =>
        Assert.Equal(expected, JsonSerializer.Serialize(value));

    [Fact]
    public void ItReadsWhatItWrites()
    {
        // NaN is written as null and has to come back as NaN; the comparison of the items holds
        // because float.Equals treats two NaNs as equal.
        var item = new Item { Letter = 'x', Size = float.NaN, Day = DayOfWeek.Monday };
        var original = new Derived { Own = 3, Inherited = "text", Items = [item] };
        var read = JsonSerializer.Deserialize<Derived>(JsonSerializer.Serialize(original, format: true))!;
        Assert.Equal(3, read.Own);
        Assert.Equal("text", read.Inherited);
        Assert.Equal(item, Assert.Single(read.Items!));
        // Names match whatever their case, and an unknown member is skipped along with its array.
        Assert.Equal(5, JsonSerializer.Deserialize<Derived>("{\"OWN\":5,\"unknown\":[1]}")!.Own);
    }

    [Fact]
    public void PeopleGetALineForEachEntry()
    {
        // The comma in the key and the bracket in the text must not cause line breaks or
        // indentation.
        var text = JsonSerializer.Serialize(new Dictionary<string, object> { ["a,b"] = new[] { 1, 2 }, ["c"] = "[" }, format: true);
        Assert.Equal("{\n    \"a,b\": [\n        1,\n        2\n    ],\n    \"c\": \"[\"\n}", text);
    }

    private class Base
    {
        public string? Inherited;

        /// <summary>
        /// A property is written when it carries this attribute; Unmarked has none and stays out,
        /// whereas public fields need no mark.
        /// </summary>
        [DataMember]
        public int Marked => 4;

        public int Unmarked => 5;
    }

    private sealed class Derived : Base
    {
        public int Own;

        [DataMember(Name = "renamed")]
        public int Other = 2;

        [IgnoreDataMember]
        public int Ignored = 3;

        public List<Item>? Items;
    }

    private record struct Item
    {
        public char Letter;
        public float Size;
        public DayOfWeek Day;
    }
}
