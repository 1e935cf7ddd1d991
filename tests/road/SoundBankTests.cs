using Zell.Clankers.Road;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;
using Zell.Engine.Sound;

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

    /// <summary>Half of it, and the zeros that a power cut leaves.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(0)]
    public void ADamagedCopyIsMadeAnew(int whole)
    {
        Describe("sounds/");
        SoundBankContent.Init();
        SoundBank.Register(Runtime.Content, Runtime.DataFolder);
        using (var file = File.Create(Path.Combine(Folder, "0.bank")))
        {
            new SoundBank { Groups = [new SoundGroup { Name = "engines" }] }.Write(file);
        }

        Bring();
        var copy = Runtime.DataFolder.ReadBytes("sounds/groups.bank")!;
        Runtime.DataFolder.Write("sounds/groups.bank", whole == 0 ? new byte[copy.Length] : copy.AsSpan(0, whole));
        Assert.Equal("engines", Assert.Single(Runtime.Content.Load<SoundBank>("sounds/groups").Now().Groups).Name);

        Bring();
        Assert.Equal(copy, Runtime.DataFolder.ReadBytes("sounds/groups.bank"));
    }

    [Fact]
    public void ANameThatLeadsElsewhereIsRefused()
    {
        Describe("sounds/..\\");
        SoundBankContent.Init();
        var banks = Runtime.Content.LoadAll<SoundBankAsset>("SoundBank");
        Runtime.RunFrame(0);
        Assert.Equal(LoadStatus.Failed, banks.Status);
        Assert.Contains("is no plain name", Assert.Single(TakeErrors()));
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
        Bring();
    }

    private void Bring()
    {
        var banks = Runtime.Content.LoadAll<SoundBankAsset>("SoundBank");
        Assert.Equal(["groups.bank"], banks.Now().Select(bank => bank.GetFileName()));
        banks.Release();
    }
}
