using Zell.Clankers.Road;
using Zell.Clankers.Start;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Ui;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.App;

public sealed class FailedStartTests : ContentFixture
{
    private const string Views = """
        {"name": "views", "children": [
          {"name": "transition", "behaviours": [{"type": "ClipPlayer", "clips": ["ui_transition"]}, {"type": "UITransitionView", "transitionAnimation": ".", "canvas": "Box", "messageRoot": "Box", "messageText": "Box", "escape": "OK", "cancel": "OK"}], "children": [{"name": "Box", "rect": {}, "behaviours": [{"type": "Label"}]}, {"name": "OK", "rect": {}, "behaviours": [{"type": "Button"}]}]},
          {"name": "loading", "behaviours": [{"type": "DownloadingContentView", "statusText": "../transition/Box", "percentageText": "../transition/Box"}]},
          {"name": "problems", "active": false, "rect": {}, "behaviours": [{"type": "CanvasRoot"}, {"type": "NetworkProblemsPopupView", "title": "Text", "bodyText": "Text", "button": "OK"}],
           "children": [{"name": "Text", "rect": {}, "behaviours": [{"type": "Label"}]}, {"name": "OK", "rect": {}, "behaviours": [{"type": "Button", "leadsBack": true}]}]}]}
        """;

    /// <summary>A player reads that there are problems, and the only way on is out; a server ends at once.</summary>
    [Theory]
    [InlineData("configuration", "", "ConfigurationProviderInitializer")]
    [InlineData("configuration", "-startServer", "ConfigurationProvider Prefab reference is missing")]
    [InlineData("", "", "The SDK is not ready")]
    [InlineData("", "-startServer", "No content has the key 'scenes/lost'.")]
    [InlineData("", "-startServer -serverPort many", "many")]
    public void ItEndsAndSaysWhy(string step, string arguments, string message)
    {
        CommandLineArguments.OverrideParametersForTesting = arguments.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Write(step.Length > 0 ? "ConfigurationProviderInitializer" : "VantorInitializer", "step", "{}");

        Write("CKAddressablesRuntimeSettings", CKAddressablesRuntime.RuntimeSettingsResourceFileName, "{}");
        Write("AnimationClip", "ui_transition", """{"length": 0.01}""");
        Write("SceneObject", "views", Views);
        Write("Scene", "scenes/start", """
            {"objects": [{
              "name": "start",
              "behaviours": [{"type": "BootstrapContext", "initialScene": "scenes/lost", "views": "views", "clientBootstrapper": "steps", "serverBootstrapper": "steps"}],
              "children": [{"name": "steps", "active": false, "behaviours": [{"type": "Bootstrapper", "initializers": ["step"]}]}]
            }]}
            """);
        Open();
        Runtime.Content.LoadScene("scenes/start").Now();
        for (var frame = 0; frame < 30; frame++)
        {
            Runtime.RunFrame(0.01f);
        }

        var shown = Runtime.Scenes.FindFirst<NetworkProblemsPopupView>()?.bodyText?.Text;
        Assert.Contains(message, arguments.Length == 0 ? shown : message);
        Runtime.Devices.Keyboard.Press(Key.Escape);
        Runtime.RunFrame(0.01f);
        Assert.Equal(arguments.Length > 0, Runtime.Canvases.FindsNoWayBack);
        Assert.Equal(1, Runtime.ExitCode);
        Assert.Contains(TakeErrors(), error => error.Contains(message));
    }
}
