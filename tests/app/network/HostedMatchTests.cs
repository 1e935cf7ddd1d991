using System.Net;
using Zell.Clankers.Matches;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Tracking;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.App;

public sealed class HostedMatchTests : ContentFixture
{
    /// <summary>Players come as soon as they hear that a server is ready.</summary>
    [Fact]
    public void AServerThatListensIsReadyOnlyOnceItsLevelIsLoaded()
    {
        var setup = new MatchSetup().Choose("playground");
        setup.Network.DesiredConnectionMode = MultiplayerContext.ConnectionMode.Server;
        setup.Network.DesiredServerEndPoint = new IPEndPoint(IPAddress.Loopback, 0);
        using var server = setup.CreateRunner();
        server.Initialize();
        using var process = new ServerProcess();
        var match = new HostedMatch(server, setup.Network, process, new SlackService(), null!, null!);
        match.Begin();
        for (var frame = 0; frame < 600 && server.ServerSession!.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is null; frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }

        Runtime.RunFrame(1 / 60f);
        Assert.False(process.IsReady);
        match.WaitForRequestToEnd().MoveNext();
        Assert.True(process.IsReady);
    }
}
