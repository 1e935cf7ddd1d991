/*
 * Records a small flow and checks what DebuggerController writes and reads back, how it refuses
 * damaged files, which old files it deletes and how an event reads as a line. The tests that
 * record start Game with logging enabled; a recording is saved by SaveLog, or when the loader is
 * destroyed and a frame runs. LoadLog takes paths relative to the engine's data folder, while
 * DeleteOldLogs gets a path from PathOf.
 */
using System.Numerics;
using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

public sealed class RecordingTests : FlowFixture
{
    /// <summary>
    /// The flag decides between two formats, and with them the ending; an empty path means the
    /// default folder.
    /// </summary>
    [Theory]
    [InlineData(true, "orvane", "Logs", "Logs")]
    [InlineData(false, "orvanebin", "", "Assets/Orvane/Logs")]
    public void ARecordingTellsWhatTheMachineDid(bool asText, string ending, string path, string folder)
    {
        Start(Game(), new OrvaneSettings { EnableLogging = true, SaveLogDataAsText = asText, LogsPath = path });
        Send("Menu", "Out");
        Loader.Owner.Destroy();
        RunFrames(1);

        var file = Assert.Single(Directory.GetFiles(Engine.DataFolder.PathOf(folder)));
        Assert.Matches(@"^\d{4}-\d\d-\d\d \d\d-\d\d-\d\d\." + ending + "$", Path.GetFileName(file));
        Assert.True(DebuggerController.LoadLog($"{folder}/{Path.GetFileName(file)}", out var tree, out var log));
        Assert.Equal(["Root", "Main", "Menu"], tree!.Select(element => element.Name));
        // The tree comes as a flat list, parents first, in which an element names its parent by
        // id.
        Assert.Equal([null, tree![0].Id, tree[1].Id], tree.Select(element => element.Parent));
        // Menu passes through Inactive on its way in, but goes straight from Active to Unloaded on
        // its way out.
        Assert.Equal(
            ["Unloaded Loading", "Loading Inactive", "Inactive Active", "Active Unloaded"],
            log!.Transitions.Where(change => change.StateName == "Menu").Select(change => $"{change.OldState} {change.NewState}"));
        Assert.Equal("Out", log.Directives.Find(told => told is { StateName: "Menu", Directive: State.Directive.Exit })!.PointName);
    }

    [Fact]
    public void AFileThatIsNoRecordingGivesNone()
    {
        Start(Game(), new OrvaneSettings { EnableLogging = true });
        DebuggerController.Instance.SaveLog("good.orvanebin");
        var good = Engine.DataFolder.ReadBytes("good.orvanebin")!;
        Engine.DataFolder.Write("short.orvanebin", good.AsSpan(0, good.Length / 2));
        // Just the first four bytes are replaced. As a little-endian number they say 2147483647
        // here and -2147483648 in the next file, and both must be refused without an exception.
        Engine.DataFolder.Write("huge.orvanebin", [0xff, 0xff, 0xff, 0x7f, .. good[4..]]);
        Engine.DataFolder.Write("negative.orvanebin", [0, 0, 0, 0x80, .. good[4..]]);
        Engine.DataFolder.Write("other.orvanebin", "no recording at all");
        Engine.DataFolder.Write("other.orvane", "{\"m_tree\": 3}");
        // The undamaged file must load, or the refusals below would prove nothing.
        Assert.True(DebuggerController.LoadLog("good.orvanebin", out _, out _));
        // The last two, missing.orvane and good.txt, are never written.
        var files = "short.orvanebin huge.orvanebin negative.orvanebin other.orvanebin other.orvane missing.orvane good.txt";
        foreach (var file in files.Split(' '))
        {
            Assert.False(DebuggerController.LoadLog(file, out var tree, out var log));
            Assert.Null(tree);
            Assert.Null(log);
        }
    }

    [Fact]
    public void OnlyTheNewestRecordingsAreKept()
    {
        for (var i = 0; i < 5; i++)
        {
            foreach (var name in new[] { $"{i}.orvane", $"{i}.orvane.meta", $"{i}.txt" })
            {
                Engine.DataFolder.Write($"Logs/{name}", "");
                // The times are set by hand, a day apart, because files written this quickly could
                // share one.
                File.SetLastWriteTimeUtc(Engine.DataFolder.PathOf($"Logs/{name}"), DateTime.UnixEpoch.AddDays(i));
            }
        }

        // A folder with the ending of a recording must be left alone.
        Directory.CreateDirectory(Engine.DataFolder.PathOf("Logs/folder.orvane"));
        // Of 0 to 4 the newest three stay, 2 to 4. A meta file goes with its recording, and txt
        // files aren't touched.
        DebuggerController.DeleteOldLogs(Engine.DataFolder.PathOf("Logs"), 3);
        Assert.Equal(["2.orvane", "3.orvane", "4.orvane"], Files("*.orvane"));
        Assert.Equal(["2.orvane.meta", "3.orvane.meta", "4.orvane.meta"], Files("*.meta"));
        Assert.Equal(5, Files("*.txt").Count());
        Assert.True(Directory.Exists(Engine.DataFolder.PathOf("Logs/folder.orvane")));

        IEnumerable<string?> Files(string pattern) =>
            Directory.GetFiles(Engine.DataFolder.PathOf("Logs"), pattern).Select(Path.GetFileName).Order();
    }

    [Fact]
    public void ARecordingThatCannotBeSavedIsAnErrorInTheLog()
    {
        // The path leads out of the data folder, so saving fails, which must be logged and not
        // thrown.
        Start(Game(), new OrvaneSettings { EnableLogging = true, LogsPath = "../elsewhere" });
        Loader.Owner.Destroy();
        RunFrames(1);
        Assert.Equal(["The recording of the flow can't be saved."], TakeErrors());
    }

    [Fact]
    public void LinesSayWhatHappened()
    {
        var change = new LogEventTransition("Menu", "id", 1.5f, 7, "Inactive", "Active");
        // Red is 2, beyond the range of a colour, and is cut to 1, so it is written as FF.
        var red = new Vector4(2, 0, 0, 1);
        Assert.Equal(
            "<color=#FF0000FF>Orvane:</color> State <color=#FF0000FF>Menu</color> transitioned from <color=#FF0000FF>Inactive</color> to "
                + "<color=#FF0000FF>Active</color> [frame: <color=#FF0000FF>7</color>, time: <color=#FF0000FF>1.5</color>]",
            change.ToString(red, LogEventFormat.Console));
    }

    /// <summary>
    /// Menu needs Logged, because Send finds a logic through the entry that DiaryLogic makes when
    /// it is attached.
    /// </summary>
    private FlowGraph Game() => new FlowGraph("Main")
        .Place(new FlowGraph("Menu").Logged(Diary)).Enter("In", "Menu").Link("Menu.Out", "Out");
}
