using System.Diagnostics;
using System.Text;
using Zell.Engine;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.Storage;

public sealed class StorageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("data").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void PreferencesLastFromOneStartToTheNext()
    {
        using (var first = new Runtime { DataFolder = new DataFolder(folder) })
        {
            first.Preferences.SetText("controlScheme", "Keyboard");
            first.Preferences.SetNumber("volume", 0.25f);
        }

        using var second = new Runtime { DataFolder = new DataFolder(folder) };
        Assert.Equal("Keyboard", second.Preferences.GetText("controlScheme", "other"));
        Assert.Equal(0.25f, second.Preferences.GetNumber("volume"));
        Assert.Equal(7, second.Preferences.GetNumber("controlScheme", 7));
        Assert.Equal("other", second.Preferences.GetText("missing", "other"));
    }

    [Fact]
    public void BrokenPreferencesStartAnewAndAreKept()
    {
        var data = new DataFolder(folder);
        data.Write("preferences.json", "{ half a fi");
        using var runtime = new Runtime { DataFolder = data };
        Assert.Equal("other", runtime.Preferences.GetText("controlScheme", "other"));
        runtime.Preferences.SetText("controlScheme", "Keyboard");
        runtime.Preferences.Save();
        Assert.Equal("{ half a fi", data.ReadText("preferences.json.unreadable"));
    }

    /// <summary>Some editors put a mark at the beginning of a text.</summary>
    [Fact]
    public void PreferencesMayBeEditedByHand()
    {
        File.WriteAllText(Path.Combine(folder, "preferences.json"), """{ "controlScheme": "Keyboard" }""", Encoding.UTF8);
        using var runtime = new Runtime { DataFolder = new DataFolder(folder) };
        Assert.Equal("Keyboard", runtime.Preferences.GetText("controlScheme"));
    }

    [Fact]
    public void FilesReplaceEachOtherWholeAndStayInTheFolder()
    {
        var data = new DataFolder(folder);
        data.Write("logs/a.txt", "first");
        data.Write("logs/a.txt", "second");
        Assert.Equal("second", data.ReadText("logs/a.txt"));
        Assert.Equal(["a.txt"], Directory.GetFiles(Path.Combine(folder, "logs")).Select(Path.GetFileName));
        Assert.Null(data.ReadText("b.txt"));
        Assert.Throws<ArgumentException>(() => data.Write("../b.txt", ""));
    }

    /// <summary>Or half a file would take the last room on a disk.</summary>
    [Fact]
    public void WhatCantBeWrittenLeavesNothingBehind()
    {
        Directory.CreateDirectory(Path.Combine(folder, "a.txt"));
        Assert.ThrowsAny<SystemException>(() => new DataFolder(folder).Write("a.txt", "text"));
        Assert.Empty(Directory.GetFiles(folder));
    }

    [Fact]
    public void ATemporaryFolderGoesAlsoWhileAThreadStillWritesThere()
    {
        var data = DataFolder.Temporary();
        data.Write("0.txt", "text");
        var writer = new Thread(() =>
        {
            var began = Stopwatch.GetTimestamp();
            for (var file = 1; Stopwatch.GetElapsedTime(began).TotalMilliseconds < 50 && Directory.Exists(data.Path); file++)
            {
                Record.Exception(() => File.WriteAllText(data.PathOf($"{file}.txt"), "text"));
            }
        });
        writer.Start();
        Thread.Sleep(10);
        data.Dispose();
        writer.Join();
        Assert.False(Directory.Exists(data.Path));
    }

    /// <summary>As a virus scanner does, on Windows, where nobody can replace a file meanwhile.</summary>
    [Fact]
    public void AFileCanBeWrittenWhileAnotherProgramLooksIntoIt()
    {
        var data = new DataFolder(folder);
        data.Write("a.txt", "first");
        var scanner = File.OpenRead(data.PathOf("a.txt"));
        using var end = new Timer(_ => scanner.Dispose(), null, 50, Timeout.Infinite);
        data.Write("a.txt", "second");
        Assert.Equal("second", data.ReadText("a.txt"));
    }
}
