using System.Globalization;
using System.Net.Sockets;
using System.Text.Json;
using Orvane.Core;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Engine;

namespace Zell.Clankers.Tests.Backends;

/// <summary>A match server that does all that a backend sees of one, but whose match is over after a moment: the first player wins.</summary>
internal static class ShortServer
{
    internal const string OtherMachine = "203.0.113.7:4567";

    internal static string Command => OtherProcess.CommandLine(Play);

    /// <summary>Says that it has started the match on another machine, where it lasts long enough for others to ask for a place meanwhile.</summary>
    internal static string CommandElsewhere => OtherProcess.CommandLine(PlayElsewhere);

    internal static string SilentCommand => OtherProcess.CommandLine(SayNothing);

    internal static void SayNothing() => Thread.Sleep(60_000);

    internal static void PlayElsewhere() => PlayAt(_ => OtherMachine, 2_500);

    internal static void Play() => PlayAt(port => port.ToString(CultureInfo.InvariantCulture), 500);

    private static void PlayAt(Func<int, string> describe, int milliseconds)
    {
        var match = ServerFile.Take(OtherProcess.Arguments[Array.IndexOf(OtherProcess.Arguments, "-serverjson") + 1]);
        var players = match.Players.ConvertAll(player => player.CoreUserId);

        using var runtime = new Runtime();
        JsonRpcApiFactory.Init(match.ServerUrl, match.Secret);
        var api = JsonRpcApiFactory.Create<ClankersMatchSecureApi>();
        Wait(runtime, api.InitMatch(new() { P = [.. players.Select(player => new ClankersInitMatchRequestPlayerDto { Id = player })] }));

        using var socket = new UdpClient(0, AddressFamily.InterNetwork);
        Console.WriteLine($"ready {describe(((System.Net.IPEndPoint)socket.Client.LocalEndPoint!).Port)}");
        Thread.Sleep(milliseconds);
        var tracking = JsonRpcApiFactory.Create<ClankersTrackingSecureApi>();
        players.ForEach(player => Wait(runtime, tracking.CK_MT_DGS_Start(new() { CoreUserId = player, MatchId = match.MatchId })));
        if (match.MatchId != 0)
        {
            Wait(runtime, api.PostMatchResults(new() { MId = match.MatchId, P = [.. players.Select((player, index) => ResultOf(player, index == 0))] }));
        }
    }

    internal static ClankersPostMatchResultsPlayerDto ResultOf(long player, bool won) =>
        new() { Id = player, Team = won ? "A" : "B", IsW = won, IsL = !won, EmpSt = 2 };

    private static void Wait<T>(Runtime runtime, IPromise<T> promise)
    {
        while (promise.State == PromiseState.Pending)
        {
            runtime.RunFrame(1 / 60f);
            Thread.Sleep(1);
        }

        if (promise.State == PromiseState.Rejected)
        {
            promise.Catch(exception => throw new JsonException(exception.Message));
            Environment.Exit(3);
        }
    }
}
