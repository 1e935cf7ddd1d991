using System.Globalization;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Orvane.Core;
using Zell.Clankers.Backend.Matches;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Engine;

namespace Zell.Clankers.Tests.Backends;

public sealed class MatchTests
{
    private static readonly MatchKind Kind = new(MatchKind.Six, "0.1.0", 0);

    [Fact]
    public void SixWhoLookForAMatchMeetAndAreAllPaid()
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.Command, "--Servers:Port", "0", "--Matchmaker:WaitSeconds", "1000");
        using var runtime = new Runtime();
        var players = Enumerable.Range(1, MatchKind.Seats).Select(number => new Seeker(backend, $"{number}")).ToList();
        players.ForEach(player => player.Seek());
        Run(runtime, players, () => players.TrueForAll(player => player.Match is not null));
        var server = Assert.Single(players.Select(player => player.Match!.ServerEndpoint!).Distinct());
        Assert.Equal(IPAddress.Loopback, IPEndPoint.Parse(server).Address);
        Assert.Equal(players.Count, players.Select(player => player.Match!.PlayerMatchToken).Distinct().Count());

        var asked = new JsonObject { ["MId"] = 1 };
        Run(runtime, players, () => ResultOf(players[0])["IsW"] is not null);

        // Whose search came first is first on the server's list, and wins there.
        var winner = players.Single(player => (bool)ResultOf(player)["IsW"]!);
        Assert.Equal(130, CoinsOf(winner));
        Assert.All(players.Where(player => player != winner), loser => Assert.Equal((true, 110), ((bool)ResultOf(loser)["IsL"]!, CoinsOf(loser))));

        JsonNode ResultOf(Seeker player) => backend.Call(player.Session, "ClankersMatchApi.getEndMatchResults", asked.DeepClone());

        int CoinsOf(Seeker player) => (int)backend.Call(player.Session, "ClankersInventoryApi.getInventory")["C"]!;
    }

    [Fact]
    public void AMatchIsPaidOnceAndOnlyByItsOwnServer()
    {
        using var backend = new RunningBackend();
        var (ann, session) = backend.Login("ann");
        var (eve, _) = backend.Login("eve");
        var ticket = TicketOf(ann);
        var match = backend.Get<MatchRecords>().Create(Kind, [ticket]).Result;
        var other = backend.Get<MatchRecords>().Create(Kind, [ticket]).Result;

        Assert.Equal(HttpStatusCode.Unauthorized, Post(match, "guessed", ann));
        Assert.Equal(HttpStatusCode.Unauthorized, Post(match, backend.Get<SigningKeys>().Of(other), ann));
        Assert.Equal(HttpStatusCode.OK, Post(match, backend.Get<SigningKeys>().Of(match), eve));
        Assert.Equal(100, Coins());

        // The server was started before the backend, and sends its results again since it heard no answer.
        var secret = backend.Get<SigningKeys>().Of(match);
        backend.Restart();
        Post(match, secret, ann);
        Post(match, secret, ann);
        Assert.Equal(130, Coins());

        int Coins() => (int)backend.Call(session, "ClankersInventoryApi.getInventory")["C"]!;

        HttpStatusCode Post(long id, string key, long player)
        {
            var results = new JsonObject
            {
                ["jsonrpc"] = "2.0",
                ["method"] = "ClankersMatchSecureApi.postMatchResults",
                ["params"] = new JsonArray(new JsonObject
                {
                    ["MId"] = id,
                    ["P"] = new JsonArray(new JsonObject { ["Id"] = player, ["IsW"] = true, ["EmpSt"] = 2 }),
                }),
            };
            var body = Encoding.UTF8.GetBytes(results.ToJsonString());
            using var content = new ByteArrayContent(body);
            content.Headers.Add(HmacSha256RequestSigner.Header, Convert.ToBase64String(HMACSHA256.HashData(Encoding.ASCII.GetBytes(key), body)));
            using var answer = backend.Send(null, content, $"/servers/{id.ToString(CultureInfo.InvariantCulture)}");
            return answer.StatusCode;
        }
    }

    [Fact]
    public void WhoFindsNoPlaceWaitsUntilAMatchElsewhereHasEnded()
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.CommandElsewhere, "--Servers:AtMost", "1", "--Matchmaker:WaitSeconds", "0");
        using var runtime = new Runtime();
        var players = new[] { "ann", "bob" }.Select(name => new Seeker(backend, name)).ToList();
        var (ann, bob) = (players[0], players[1]);
        ann.Seek();
        Run(runtime, players, () => ann.Ticket is not null && backend.Get<Matchmaker>().Ask(ann.Ticket, ann.Player) is { IsPlaced: true });
        Assert.False(backend.Get<MatchServers>().TryReserve());
        bob.Seek();
        Run(runtime, players, () => ann.Match is not null && bob.Match is not null);
        Assert.All(players, player => Assert.Equal(ShortServer.OtherMachine, player.Match!.ServerEndpoint));
    }

    [Fact]
    public async Task PlacesGoToThosePlayersFirstWhoUseThem()
    {
        using var backend = new RunningBackend("--Servers:Command", "no-such-program", "--Servers:AtMost", "1", "--Matchmaker:WaitSeconds", "0");
        var (eve, ann) = (backend.Login("eve"), backend.Login("ann"));
        var ticket = TicketOf(eve.Player);
        Assert.True(backend.Get<MatchServers>().TryReserve());
        var matches = backend.Get<MatchRecords>();
        await matches.NoteAddress(await matches.Create(Kind, [ticket]), "127.0.0.1:1");

        // Who was given no server stayed away from none.
        await matches.Create(Kind, [TicketOf(ann.Player)]);
        Assert.Equal((true, false), (matches.StayedAway(eve.Player), matches.StayedAway(ann.Player)));
        Seek(eve.Session, 1);
        Seek(ann.Session, 2);

        // It fails, and so the only place is free.
        await backend.Get<MatchServers>().Start([ticket]);
        Assert.True(SpinWait.SpinUntil(() => Players().Count == 5, TimeSpan.FromSeconds(20)));
        Assert.Equal([eve.Player, ann.Player, eve.Player, ann.Player, eve.Player], Players());

        void Seek(string session, int password) => backend.Call(session, "ClankersMatchApi.requestMatch", new JsonObject
        {
            ["MatchAttributes"] = new JsonObject { ["GameMode"] = MatchKind.Six, ["Password"] = password },
        });

        List<long> Players() => backend.Get<GameDatabase>().Read(open => open.Rows("SELECT player FROM match_players ORDER BY match", row => row.GetInt64(0)));
    }

    [Fact]
    public void AFullMatchWaitsForNobody()
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.SilentCommand, "--Matchmaker:WaitSeconds", "1000");
        var six = LogIn(backend, 6).ConvertAll(player => Seek(backend, player, 0, IPAddress.Loopback));
        Assert.True(SpinWait.SpinUntil(() => six.TrueForAll(ticket => ticket.IsPlaced), TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void OneHomeGetsItsShareOfThePlacesAsLongAsOthersWait()
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.SilentCommand, "--Servers:AtMost", "2", "--Matchmaker:WaitSeconds", "2");
        var players = LogIn(backend, 6);
        var eve = players[1..].Select((player, number) => Seek(backend, player, number + 1, IPAddress.Parse("2001:db8:7::1"))).ToList();
        var ann = Seek(backend, players[0], 0, IPAddress.Parse("192.0.2.1"));
        Assert.True(SpinWait.SpinUntil(() => ann.IsPlaced, TimeSpan.FromSeconds(20)));
        Assert.Single(eve, ticket => ticket.IsPlaced);
    }

    /// <summary>Whether they play with each other or not. Until then neither waits for the other.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void TwoHomesTogetherLeaveAPlaceForWhoComesLater(int neighbours)
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.SilentCommand, "--Servers:AtMost", "4", "--Matchmaker:WaitSeconds", "2");
        var eve = LogIn(backend, 8)
            .Select((player, number) => Seek(backend, player, 1 + (number / 2), IPAddress.Parse($"192.0.2.{number / neighbours % 2}"))).ToList();
        Assert.True(SpinWait.SpinUntil(() => eve.Count(ticket => ticket.IsPlaced) == 6, TimeSpan.FromSeconds(20)));
        var ann = Seek(backend, backend.Login("ann").Player, 0, IPAddress.Parse("192.0.2.7"));
        Assert.True(SpinWait.SpinUntil(() => ann.IsPlaced, TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public void WhoSearchesAgainHasLeftHisMatchAndItEndsWithoutPlayers()
    {
        if (OperatingSystem.IsWindows())
        {
            return;
        }

        using var backend = new RunningBackend("--Servers:Command", "sh -c \"echo ready 5; sleep 100\"", "--Servers:AtMost", "1", "--Matchmaker:WaitSeconds", "0");
        for (var match = 1; match <= 2; match++)
        {
            var ticket = Seek(backend, backend.Login("ann").Player, 0, IPAddress.Loopback);
            Assert.True(SpinWait.SpinUntil(() => backend.Get<Matchmaker>().Ask(ticket.Id, ticket.Player)?.Assignment is not null, TimeSpan.FromSeconds(60)));
            Assert.Equal("192.0.2.99:5", ticket.Assignment!.Connection);
        }
    }

    [Fact]
    public async Task AServerIsNotStoppedAsLongAsTheBackendOwesItsPlayersTheirResult()
    {
        if (OperatingSystem.IsWindows())
        {
            return;
        }

        using var backend = new RunningBackend("--Servers:Command", "sh -c \"echo ready 5; sleep 100\"", "--Servers:AtMost", "1", "--Matchmaker:WaitSeconds", "0");
        var (matches, game) = (backend.Get<MatchRecords>(), backend.Get<GameDatabase>());
        var ann = Seek(backend, backend.Login("ann").Player, 0, IPAddress.Loopback);
        Assert.True(SpinWait.SpinUntil(() => backend.Get<Matchmaker>().Ask(ann.Id, ann.Player)?.Assignment is not null, TimeSpan.FromSeconds(60)));
        await game.Change(open => open.Run("CREATE TRIGGER full BEFORE UPDATE OF results ON matches BEGIN SELECT RAISE(ABORT, 'disk full'); END"));
        await Assert.ThrowsAsync<SqliteException>(() => matches.Finish(1, [ShortServer.ResultOf(ann.Player, true)]));
        Seek(backend, ann.Player, 0, IPAddress.Loopback);
        Assert.False(SpinWait.SpinUntil(HasEnded, TimeSpan.FromSeconds(15)));

        await game.Change(open => open.Run("DROP TRIGGER full"));
        await matches.Finish(1, [ShortServer.ResultOf(ann.Player, true)]);
        Assert.True(SpinWait.SpinUntil(HasEnded, TimeSpan.FromSeconds(60)));

        bool HasEnded() => matches.Unended().Count == 0;
    }

    [Fact]
    public void AGameOfAnotherVersionLearnsItBeforeAServerStarts()
    {
        using var backend = new RunningBackend();
        var own = Version.Parse(ProgramVersion.Numbers);
        var refusal = backend.Call(backend.Login("ann").Session, "ClankersMatchApi.requestMatch", new JsonObject
        {
            ["MatchAttributes"] = new JsonObject
            {
                ["GameMode"] = MatchKind.Six, ["GameVersionMajor"] = own.Major, ["GameVersionMinor"] = own.Minor, ["GameVersionPatch"] = own.Build + 1,
            },
        });
        Assert.Equal(OtherVersion.Reason, (string?)refusal["message"]);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhereNoServerStartsTheSearchEndsWithItsReason(bool isSilent)
    {
        var command = isSilent ? ShortServer.SilentCommand : "no-such-program";
        using var backend = new RunningBackend("--Servers:Command", command, "--Servers:ReadySeconds", "0.2", "--Matchmaker:WaitSeconds", "0");
        using var runtime = new Runtime();
        var ann = new Seeker(backend, "ann");
        ann.Seek();
        ann.Seek();
        Assert.Equal("Matchmaking request already in progress", ann.Error);
        ann.Error = null;
        Run(runtime, [ann], () => ann.Error is not null);
        Assert.Equal("No server could be started.", ann.Error);
    }

    [Fact]
    public async Task ABackendStartsOnAFullDiskThoughAMatchHasEndedMeanwhile()
    {
        using var backend = new RunningBackend();
        await backend.Get<MatchRecords>().Create(Kind, []);
        await backend.Get<GameDatabase>().Change(open => open.Run(
            "CREATE TRIGGER full BEFORE UPDATE OF ended ON matches BEGIN SELECT RAISE(ABORT, 'disk full'); END"));
        backend.Restart();
        Assert.Single(backend.Get<MatchRecords>().Unended());
    }

    [Theory]
    [InlineData("process")]
    [InlineData("server")]
    public async Task AFullDiskTakesNoPlaceFromLaterMatches(string notNoted)
    {
        using var backend = new RunningBackend("--Servers:Command", ShortServer.Command, "--Servers:AtMost", "1");
        await backend.Get<GameDatabase>().Change(open => open.Run(
            $"CREATE TRIGGER full BEFORE UPDATE OF {notNoted} ON matches BEGIN SELECT RAISE(ABORT, 'disk full'); END"));
        var ticket = TicketOf(backend.Login("ann").Player);
        var servers = backend.Get<MatchServers>();
        Assert.True(servers.TryReserve());
        await Assert.ThrowsAsync<SqliteException>(() => servers.Start([ticket]));
        Assert.True(SpinWait.SpinUntil(servers.TryReserve, TimeSpan.FromSeconds(60)));
    }

    [Theory]
    [InlineData("sleep 60 & echo ready 5; sleep 1")]
    [InlineData("echo ready 5; sleep 60")]
    public async Task AServerThatHangsOrLeavesSomethingBehindGivesItsPlaceBack(string script)
    {
        if (OperatingSystem.IsWindows())
        {
            return;
        }

        using var backend = new RunningBackend("--Servers:Command", $"sh -c \"{script}\"", "--Servers:AtMost", "1", "--Servers:Minutes", "0.05");
        var ticket = TicketOf(backend.Login("ann").Player);
        var servers = backend.Get<MatchServers>();
        Assert.True(servers.TryReserve());
        Assert.NotNull(await servers.Start([ticket]));
        Assert.True(SpinWait.SpinUntil(servers.TryReserve, TimeSpan.FromSeconds(50)));
    }

    [Fact]
    public void WhoCancelsLeavesNobodyWaiting()
    {
        using var backend = new RunningBackend("--Matchmaker:WaitSeconds", "1000");
        using var runtime = new Runtime();
        var ann = new Seeker(backend, "ann");
        ann.Seek();
        Run(runtime, [ann], () => ann.Ticket is not null);
        var (_, eve) = backend.Login("eve");
        using (var stolen = backend.Ask(HttpMethod.Delete, eve, $"/tickets/{ann.Ticket}"))
        {
            Assert.Equal(HttpStatusCode.NotFound, stolen.StatusCode);
        }

        Assert.NotNull(backend.Get<Matchmaker>().Ask(ann.Ticket!, ann.Player));
        ann.Manager.CancelMatchmaking();
        Run(runtime, [ann], () => ann.Error is not null && backend.Get<Matchmaker>().Ask(ann.Ticket!, ann.Player) is null);
        Assert.Equal("Matchmaking cancelled", ann.Error);
    }

    /// <summary>Before any of them looks for a match: on a busy disk that takes longer than others wait.</summary>
    private static List<long> LogIn(RunningBackend backend, int players) =>
        [.. Enumerable.Range(1, players).Select(number => backend.Login($"{number}").Player)];

    /// <summary>Looks for a match from some address.</summary>
    private static MatchTicket Seek(RunningBackend backend, long player, int password, IPAddress from)
    {
        var context = new DefaultHttpContext { Connection = { RemoteIpAddress = from, LocalIpAddress = IPAddress.Parse("192.0.2.99") } };
        var request = new ClankersRequestMatchRequestDto { MatchAttributes = new() { GameMode = MatchKind.Six, Password = password } };
        var matchmaker = backend.Get<Matchmaker>();
        return matchmaker.Ask(matchmaker.RequestMatch(new Caller(context, player), request).TicketId!, player)!;
    }

    private static MatchTicket TicketOf(long player) => new() { Player = player, Kind = Kind, Funnel = 7, ReachedAt = IPAddress.Loopback, Home = IPAddress.Loopback };

    /// <summary>Has much patience: on a busy machine a server needs long to start.</summary>
    private static void Run(Runtime runtime, List<Seeker> players, Func<bool> isDone)
    {
        for (var i = 0; i < 9000 && !isDone(); i++)
        {
            runtime.RunFrame(0.05f);
            players.ForEach(player => player.Manager.Update());
            Thread.Sleep(10);
        }

        Assert.True(isDone(), string.Join("; ", players.Select(p => $"{p.Ticket} {p.Match?.ServerEndpoint} {p.Error}")));
    }

    /// <summary>A client that looks for a match.</summary>
    private sealed class Seeker : ITicketCreationProvider
    {
        private readonly RunningBackend backend;

        public Seeker(RunningBackend backend, string name)
        {
            this.backend = backend;
            (Player, Session) = backend.Login(name);
            Manager = new MatchmakingManager<JsonPlayer>("local", backend.Address.ToString(), () => Session);
        }

        public long Player { get; }

        public string Session { get; }

        public MatchmakingManager<JsonPlayer> Manager { get; }

        public string? Ticket { get; private set; }

        public MatchConnectionData? Match { get; private set; }

        public string? Error { get; set; }

        public void Seek() => Manager.StartMatchmaking(
            new Dictionary<string, double> { ["gameMode"] = 8 },
            new JsonPlayer { PlayerFunnelId = Player },
            this,
            (_, match) => Match = match,
            error => Error = error,
            ticket => Ticket = ticket.TicketId);

        public void CreateTicket(
            IReadOnlyDictionary<string, double> attributes, IReadOnlyDictionary<string, byte[]> properties,
            Action<CreateTicketResponse>? onResponse, Action<CreateTicketError>? onError) => Runtime.Current.Post(() =>
            {
                Assert.Equal(["partyinfo", "customProperties", "qosticketinfo"], properties.Keys);
                var request = new JsonObject
                {
                    ["MatchAttributes"] = new JsonObject { ["GameMode"] = (int)attributes["gameMode"], ["GameVersionMinor"] = 1 },
                    ["PlayerProperties"] = new JsonObject { ["CustomProperties"] = Encoding.UTF8.GetString(properties["customProperties"]) },
                };
                var ticket = backend.Call(Session, "ClankersMatchApi.requestMatch", request);
                onResponse!(new CreateTicketResponse((string?)ticket["TicketId"], (string?)ticket["Token"]));
            });
    }

    private sealed class JsonPlayer
    {
        public string PlayerName = "somebody else";
        public long PlayerFunnelId;
    }
}
