/*
 * Starts a small program from content files and checks that its catalogs step makes the content of
 * a further catalog loadable. The constructor writes the configurations, the provider and the
 * start scene; Start adds the content configuration, loads the scene and runs frames until the
 * steps are over. What a test puts in the "more" folder before Start decides whether the step
 * succeeds.
 */
using Orvane.Core;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Core;

/// <summary>A program that brings content from elsewhere when it starts.</summary>
public sealed class CatalogsInitializerTests : ContentFixture
{
    public CatalogsInitializerTests()
    {
        // Here {{Folder}} is filled in by C#, so the program's content folder becomes the "more"
        // folder of the fixture.
        Write("FolderConfiguration", "folders", $$"""{"contentFolder": "{{Folder}}/more"}""");
        Write("ConfigurationProviderInitializer", "configuration", """{"configurationProviderPrefab": "provider"}""");
        Write("SceneObject", "provider", """
            {"name": "provider", "behaviours": [{"type": "ConfigurationProvider", "configs": ["folders", "content"]}]}
            """);
        Write("CatalogsInitializer", "catalogs", "{}");
        Write("Scene", "start", """
            {"objects": [
              {"name": "start", "behaviours": [{"type": "Bootstrapper", "initializers": ["configuration", "catalogs"]}]}
            ]}
            """);
    }

    [Fact]
    public void WhatTheyHoldIsThereWhenTheProgramHasStarted()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "more"));
        File.WriteAllText(Path.Combine(Folder, "more", "greeting.txt"), "hello");
        ContentCatalog.Write(
            Path.Combine(Folder, "more", ContentCatalog.FileName), [new CatalogEntry("greeting", "", "String", "greeting.txt", [], [])]);
        Start();

        Assert.True(Bootstrapper.IsInitialized);
        Assert.Equal("hello", Runtime.Content.Load<string>("greeting").Now());
        Bootstrapper.Instance!.Owner.Destroy();
        // Destroying the bootstrapper undoes its steps during a frame; after that the greeting can
        // no longer be loaded.
        Runtime.RunFrame(0.01f);
        Assert.Throws<ContentException>(() => Runtime.Content.Load<string>("greeting").Now());
    }

    [Fact]
    public void OneThatIsMissingEndsTheStartAndIsNamed()
    {
        // No catalog has been written to "more", so the step has nothing to read.
        Start();

        Assert.False(Bootstrapper.IsInitialized);
        Assert.Contains(Errors, error => error.Contains("The start-up step CatalogsInitializer failed: The catalog '{Folder}/catalog.json'"));
    }

    private void Start()
    {
        // This string is not interpolated: {Folder} reaches the program as it stands and is
        // resolved there to the content folder.
        Write("ContentConfiguration", "content", """{"catalogs": ["{Folder}/catalog.json"]}""");
        Open().LoadScene("start").Now();
        for (var frame = 0; frame < 10; frame++)
        {
            Runtime.RunFrame(0.01f);
        }
    }
}
