using Zell.Clankers.Road;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Road;

/// <summary>Sounds come to the folder of the mixer with the content, and only when they are new.</summary>
public sealed class SoundBankTests : ContentFixture
{
    private static readonly string[] Names = ["groups", "music/menu"];

    [Fact]
    public void WhatIsNewIsWrittenAndWhatIsThereStays()
    {
        Describe("sounds/");
        SoundBankContent.Init();
        Deliver(digest: 1);
        Assert.Equal("groups 1", Runtime.DataFolder.ReadText("sounds/groups.bank"));
        Assert.Equal("music/menu 1", Runtime.DataFolder.ReadText("sounds/music-menu.bank"));

        // Only digests are compared: who changes a file keeps it until there is a new one.
        Runtime.DataFolder.Write("sounds/groups.bank", "mine");
        Deliver(digest: 1);
        Assert.Equal("mine", Runtime.DataFolder.ReadText("sounds/groups.bank"));
        Deliver(digest: 2);
        Assert.Equal("groups 2", Runtime.DataFolder.ReadText("sounds/groups.bank"));
        Assert.Equal([2], Runtime.DataFolder.ReadBytes("sounds/groups.bank.md5"));
    }

    [Fact]
    public void ANameThatLeadsElsewhereIsRefused()
    {
        Describe("sounds/..\\");
        SoundBankContent.Init();
        var banks = Runtime.Content.LoadAll<SoundBankAsset>("SoundBank");
        Runtime.RunFrame(0);
        Assert.Equal(LoadStatus.Failed, banks.Status);
        Assert.Contains("is no plain name", Assert.Single(Errors));
        Assert.False(Directory.Exists(Runtime.DataFolder.PathOf("sounds")));
    }

    private void Describe(string folder)
    {
        ContentCatalog.Write(Path.Combine(Folder, ContentCatalog.FileName), Names.SelectMany((name, index) => new[]
        {
            new CatalogEntry($"{folder}{name}", "", "SoundBank", $"{index}.bank", [], []),
            new CatalogEntry(
                $"delivered/{folder}{name}", "", index == 0 ? "SoundBankAsset" : "StreamedSoundAsset", $"{index}.md5",
                index == 0 ? ["SoundBank"] : [], index == 0 ? [$"delivered/{folder}{Names[1]}"] : []),
        }));
        WriteFiles(digest: 1);
        Runtime.Content.AddCatalog(Folder);
    }

    private void WriteFiles(byte digest)
    {
        for (var index = 0; index < Names.Length; index++)
        {
            File.WriteAllText(Path.Combine(Folder, $"{index}.bank"), $"{Names[index]} {digest}");
            File.WriteAllBytes(Path.Combine(Folder, $"{index}.md5"), [digest]);
        }
    }

    private void Deliver(byte digest)
    {
        WriteFiles(digest);
        var banks = Runtime.Content.LoadAll<SoundBankAsset>("SoundBank");
        Assert.Equal(["groups.bank"], banks.Now().Select(bank => bank.GetFileName()));
        banks.Release();
    }
}
