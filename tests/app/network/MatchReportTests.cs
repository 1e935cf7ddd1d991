using System.Net;
using Orvane.Core;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Tracking;

namespace Zell.Clankers.Tests.App;

public sealed class MatchReportTests : ContentFixture, IClankersMatchSecureApiWrapper
{
    private readonly List<ClankersPostMatchResultsRequestDto> posts = [];

    [Fact]
    public void ResultsAreSentAgainUntilTheBackendTakesThem()
    {
        var setup = new MatchSetup().Choose("playground");
        var network = setup.Network;
        (network.DesiredConnectionMode, network.AuthenticatedMatchId) = (MultiplayerContext.ConnectionMode.MultiplayServer, 7);
        network.DesiredServerEndPoint = new IPEndPoint(IPAddress.Loopback, 0);
        network.DedicatedServerConfiguration = new()
        {
            ServerConfig = new() { PlayerAuthentications = [new AuthenticatedPlayerData { Name = "Pat", Token = new(1, 2, 3, 4), CoreUserId = 5 }] },
        };
        using var runner = setup.CreateRunner();
        runner.Initialize();
        JsonRpcApiFactory.Init("http://127.0.0.1:1", null);
        var report = new MatchReport(this, new SlackService());
        report.Post(runner, network, _ => false);
        report.Post(runner, network, _ => false);
        var seconds = 0f;
        for (; report.IsPending && seconds < 10; seconds += 0.1f)
        {
            Runtime.RunFrame(0.1f);
        }

        Assert.False(report.IsPending || report.HasFailed);
        Assert.InRange(seconds, 3, 4);
        Assert.Equal(3, posts.Count);
        Assert.All(posts, post => Assert.Equal((7, 5, 0), (post.MId, post.P[0].Id, post.P[0].EmpSt)));

        // A server stays until then.
        posts.Clear();
        using var process = new ServerProcess();
        Runtime.Routines.Start(new HostedMatch(runner, network, process, new SlackService(), this, null!).WaitForEnd());
        for (seconds = 0; Runtime.ExitCode is null && seconds < 30; seconds += 0.1f)
        {
            Runtime.RunFrame(0.1f);
        }

        Assert.Equal((0, 3), (Runtime.ExitCode, posts.Count));
    }

    public IPromise<ClankersInitMatchResponseDto> InitMatch(ClankersInitMatchRequestDto request) => throw new NotSupportedException();

    /// <summary>Is away twice.</summary>
    public IPromise<VoidResult> PostMatchResults(ClankersPostMatchResultsRequestDto request)
    {
        posts.Add(request);
        var answer = new Promise<VoidResult>();
        var isBack = posts.Count > 2;
        Runtime.Post(() =>
        {
            if (isBack)
            {
                answer.Resolve(VoidResult.Empty);
            }
            else
            {
                answer.Reject(new JsonRpcException(JsonRpcErrorType.NetworkError, "away"));
            }
        });
        return answer;
    }
}
