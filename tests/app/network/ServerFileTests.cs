using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.App;

public sealed class ServerFileTests : ContentFixture
{
    private const string Ann = """{ "name": "Ann", "token": "a3bb189e-8bf9-3888-9912-ace4e6543002", "coreUserId": 100000001, "funnelId": 77, "vehicles": { "1001": 3, "1004": 1, "9": 1 } }""";

    [Fact]
    public void AServerReadsItsMatchAndTakesTheFileAway()
    {
        using var folder = DataFolder.Temporary();
        folder.Write("server.json", $$"""{ "matchId": 17, "serverUrl": "http://127.0.0.1:1/servers/17", "secret": "s", "players": [{{Ann}}] }""");
        var path = folder.PathOf("server.json");

        var file = ServerFile.Take(path);
        Assert.False(File.Exists(path));
        Assert.Equal((17, "http://127.0.0.1:1/servers/17", "s"), (file.MatchId, file.ServerUrl, file.Secret));
        var vehicles = new MatchSetup().Vehicles;
        var ann = Assert.Single(DedicatedServerConfiguration.Of(file, vehicles).ServerConfig.PlayerAuthentications);
        Assert.Equal(("Ann", 100000001, 77), (ann.Name, ann.CoreUserId, ann.FunnelId));
        Assert.Equal([vehicles.GetVehicleIndex("Buggy", 2), vehicles.GetVehicleIndex("Racer", 0)], ann.VehicleTypes);

        Assert.Throws<ServerFileException>(() => ServerFile.Take(path));
    }

    [Theory]
    [InlineData("", "can't be read")]
    [InlineData("null", "is empty")]
    [InlineData("""{ "matchId": "secret" }""", "$.matchId")]
    [InlineData("""{ "players": [{ "name": "Ann", "token": "secret" }] }""", "no token for 'Ann'")]
    [InlineData("""{ "players": [{ "name": "Ann", "token": "00000000-0000-0000-0000-000000000000" }] }""", "no token for 'Ann'")]
    [InlineData($$"""{ "players": [{{Ann}}, { "name": "Bob", "token": "A3BB189E8BF938889912ACE4E6543002" }] }""", "'Bob' the token")]
    [InlineData($$"""{ "players": [{{Ann}}, { "name": "Bob", "token": "b3bb189e8bf938889912ace4e6543002", "coreUserId": 100000001 }] }""", "100000001 twice")]
    public void ABrokenFileIsToldWithoutItsSecrets(string text, string message)
    {
        var error = Assert.Throws<ServerFileException>(() => ServerFile.Parse(text, "server.json")).Message;
        Assert.Contains(message, error);
        Assert.DoesNotContain("secret", error);
        Assert.DoesNotContain("b189e", error, StringComparison.OrdinalIgnoreCase);
    }
}
