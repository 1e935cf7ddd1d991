using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Road;
using Zell.Clankers.Tests.Content;
using Zell.CrashAnalytics;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Road;

public sealed class ContentFromElsewhereTests : ContentFixture
{
    private readonly CKAddressablesRuntimeSettings settings = new() { catalogSettingsList = [new() { name = "own", location = CKBundleLocation.CustomLocation }] };

    [Fact]
    public void WithoutFurtherCatalogsNobodyWaits()
    {
        Open();
        Assert.Equal(LoadStatus.Succeeded, Load().Status);
    }

    [Fact]
    public void ACatalogThatComesLateIsTriedAgain()
    {
        Open();
        Add("winter");
        var catalogs = Load();
        Run(2);
        Assert.False(catalogs.IsDone);

        File.WriteAllText(Path.Combine(Folder, "greeting.txt"), "hello");
        ContentCatalog.Write(Path.Combine(Folder, "catalog_winter.json"), [new CatalogEntry("greeting", "", "String", "greeting.txt", [], [])]);
        Run(3);
        Assert.All(TakeErrors(), error => Assert.Matches("^There is no .*catalog_winter.json.$", error));
        Assert.Equal(LoadStatus.Succeeded, catalogs.Status);
        Assert.Equal("hello", Runtime.Content.Load<string>("greeting").Now());
        Assert.Equal(LoadStatus.Succeeded, Load().Status);
    }

    [Fact]
    public void ACatalogIsGivenUpAfterFourTries()
    {
        Open();
        Add("winter");
        var catalogs = Load();
        Run(6);
        Assert.False(catalogs.IsDone);
        Run(2);
        Assert.Equal(LoadStatus.Failed, catalogs.Status);
        Assert.EndsWith("catalog_winter.json", Assert.Single(catalogs.Result).CatalogPath);
        Assert.Equal(4, TakeErrors().Count);
    }

    [Fact]
    public async Task WhatAContainerBindsIsThereWhenItIsAwaited()
    {
        Write("OrvaneSettings", "here", "{}");
        Open();
        var container = new InjectionContainer("test").RegisterExtension<AddressablesContainerExtension>();
        container.Bind<DataAsset>().ToAddressable<Orvane.Flow.OrvaneSettings>("here");
        Runtime.RunFrame(0);
        await container.GetExtension<AddressablesContainerExtension>()!;
        Assert.IsType<Orvane.Flow.OrvaneSettings>(container.Resolve<DataAsset>());

        container.Bind<string>().ToAddressable<string>("lost");
        Runtime.RunFrame(0);
        await Assert.ThrowsAsync<ContentException>(async () => await container.GetExtension<AddressablesContainerExtension>()!);
        Assert.Equal(["No content has the key 'lost'."], TakeErrors());
    }

    [Fact]
    public void AContainerTakesAlongWhatItMade()
    {
        var end = new List<string>();
        var container = new InjectionContainer("test").RegisterExtension<DisposablesContainerExtension>();
        container.Bind<List<string>>().ToInstance(end);
        container.Bind<Older>().ToSingleton();
        container.Bind<Younger>().ToSingleton();
        container.Bind<Guest>().ToInstance(new Guest(end));
        container.Resolve<Older>();
        container.Resolve<Older>();
        container.Resolve<Younger>();
        container.Resolve<Guest>();
        container.Dispose();
        Assert.Equal(["Younger", "Older"], end);
    }

    private void Add(string name) => settings.catalogSettingsList.Add(
        new() { name = name, location = CKBundleLocation.CustomLocation, customLocation = Folder });

    private CKMultiCatalogAddressablesInitializer Load() => new(settings, new CrashReporterCriteriaMock(), StaticLifecycleHub.GetInstance());

    private void Run(int seconds)
    {
        for (var frame = 0; frame < seconds * 4; frame++)
        {
            Runtime.RunFrame(0.25f);
        }
    }

    private class Guest(List<string> end) : IDisposable
    {
        public void Dispose() => end.Add(GetType().Name);
    }

    private sealed class Older(List<string> end) : Guest(end);

    private sealed class Younger(List<string> end) : Guest(end);
}
