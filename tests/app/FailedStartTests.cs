using Zell.Clankers.Matches;
using Zell.Clankers.Road;
using Zell.Clankers.Tests.Content;

namespace Zell.Clankers.Tests.App;

public sealed class FailedStartTests : ContentFixture
{
    private const string Flow = """
        {
          "name": "flow", "active": false,
          "behaviours": [{
            "type": "StateMachineLoader", "rootStateReference": {"addressable": true, "stateDescriptionAddress": "flows/lost"}
          }]
        }
        """;

    private const string Start = """{"name": "start", "behaviours": [{"type": "Bootstrapper"}]}""";

    private const string FaultyStart = """
        {"name": "start", "behaviours": [{"type": "Bootstrapper", "initializers": ["start/configuration"]}]}
        """;

    [Theory]
    [InlineData("""{"name": "start", "wings": 2}""", "A scene object has no 'wings'.")]
    [InlineData(Start, "'scenes/start' has no StateMachineLoader.")]
    [InlineData($"{Start}, {Flow}", "No content has the key 'flows/lost'.")]
    [InlineData($"{FaultyStart}, {Flow}", "ConfigurationProviderInitializer failed: ConfigurationProvider Prefab reference is missing")]
    public void ItEndsAndSaysWhy(string objects, string message)
    {
        Write("ConfigurationProviderInitializer", "start/configuration", "{}");
        Write("Scene", "scenes/start", $$"""{"objects": [{{objects}}]}""");
        Open();
        var startUp = new StartUp(Runtime);
        for (var frame = 0; frame < 10 && !startUp.HasFailed; frame++)
        {
            Runtime.RunFrame(0.01f);
        }

        Assert.True(startUp.HasFailed);
        Assert.Contains(Errors, error => error.Contains(message));
    }
}
