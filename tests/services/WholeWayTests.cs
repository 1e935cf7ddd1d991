using System.Collections.Concurrent;
using System.Text;
using Microsoft.Extensions.Logging;
using Zell.Clankers.Backend.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Clankers.Tests.Backends;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using LogLevel = Microsoft.Extensions.Logging.LogLevel;

namespace Zell.Clankers.Tests.Services;

/// <summary>The game and its backend together.</summary>
public sealed class WholeWayTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly ConcurrentQueue<string> log = new();

    public WholeWayTests() => EngineLog.Written += Note;

    public void Dispose()
    {
        EngineLog.Written -= Note;
        runtime.Dispose();
    }

    [Fact]
    public void FromLoginToResultNoKeyIsWrittenWhereOthersRead()
    {
        using var backend = new RunningBackend(
            "--Servers:Command", ShortServer.Command, "--Servers:Port", "0", "--Matchmaker:WaitSeconds", "0", "--Logging:LogLevel:Default", "Trace");
        using var listener = new LogListener(log);
        backend.Get<ILoggerFactory>().AddProvider(listener);
        var player = new PlayerServices(runtime, serverUrl: backend.Address.ToString());
        Assert.Equal((1, 100), (player.Identity.GetSignInSource(), player.Inventory.GetCoins()));
        var sessionKey = player.Sdk.SessionKeyProvider!.Get();

        var match = FindMatch(player, backend.Address);
        var result = WaitForResult(player, match: 1);
        Assert.True(result.IsW);
        player.Sdk.Tracking!.TrackEvent("""{"ver":2,"id":8200000,"params":[0,5,42],"fill":["coreUserId",null,null]}""");
        player.Inventory.UpdateInventory();
        player.RunUntil(() => player.Inventory.GetCoins() == 130);
        var deviceKey = runtime.DataFolder.ReadText("nonSynced/identity.json")!.Split('"')[3];
        player.Dispose();

        // What is kept on either side may be read by others, too; but for the file that is the device's own.
        var secrets = new[] { sessionKey, deviceKey, match.PlayerMatchToken!, backend.Get<SigningKeys>().Of(1) };
        Assert.All(secrets, secret => Assert.True(secret.Length >= 32));
        var kept = new[] { backend.Folder, runtime.DataFolder.Path }
            .SelectMany(folder => Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => Path.GetFileName(file) != "identity.json")
            .Select(file => $"{file}: {Read(file)}");
        Assert.NotEmpty(log);
        Assert.Contains(log, line => line.Contains("match 1", StringComparison.OrdinalIgnoreCase));
        Assert.All(log.Concat(kept), text => Assert.DoesNotContain(secrets, secret => text.Contains(secret, StringComparison.OrdinalIgnoreCase)));
    }

    [Fact]
    public void ABackendThatComesBackFindsThePlayerWhereHeWas()
    {
        using var backend = new RunningBackend();
        using var player = new PlayerServices(runtime, serverUrl: backend.Address.ToString());
        var isNamed = false;
        player.Account.OnPlayerNameSet += () => isNamed = true;
        player.Account.SetPlayerName("Ann");
        player.RunUntil(() => isNamed);

        backend.Restart();
        player.Account.UpdatePlayerAccount();
        player.RunUntil(() => player.Account.GetName() == "Ann");
        using var otherEngine = new Runtime();
        using var other = new PlayerServices(otherEngine, serverUrl: backend.Address.ToString());
        Assert.NotEqual(player.Identity.GetCoreUserId(), other.Identity.GetCoreUserId());
    }

    private static MatchConnectionData FindMatch(PlayerServices player, Uri address)
    {
        var search = new MatchmakingManager<Seeker>("local", address.ToString(), player.Sdk.SessionKeyProvider!.Get);
        MatchConnectionData? found = null;
        search.StartMatchmaking(
            new Dictionary<string, double> { ["gameMode"] = 8 }, new Seeker(), new Tickets(player), (_, match) => found = match, Assert.Fail, _ => { });
        player.RunUntil(() =>
        {
            search.Update();
            return found is not null;
        });
        return found!;
    }

    private static ClankersEndMatchResultsDto WaitForResult(PlayerServices player, long match)
    {
        ClankersEndMatchResultsDto? result = null;
        var isOpen = false;
        player.RunUntil(() =>
        {
            if (!isOpen)
            {
                isOpen = true;
                player.Match.GetEndMatchResults(new() { MId = match }, came => result = came, _ => isOpen = false);
            }

            return result is not null;
        });
        return result!;
    }

    private static string Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var reader = new StreamReader(file, Encoding.Latin1);
        return reader.ReadToEnd();
    }

    private void Note(LogEntry entry) => log.Enqueue($"{entry.Message} {entry.Exception}");

    private sealed class Seeker
    {
        public string PlayerName = "Ann";
        public long PlayerFunnelId = 7;
    }

    private sealed class Tickets(PlayerServices player) : ITicketCreationProvider
    {
        public void CreateTicket(
            IReadOnlyDictionary<string, double> attributes, IReadOnlyDictionary<string, byte[]> properties,
            Action<CreateTicketResponse>? onResponse, Action<CreateTicketError>? onError) => player.Match.RequestMatch(
            new ClankersRequestMatchRequestDto
            {
                MatchAttributes = new() { GameMode = (int)attributes["gameMode"] },
                PlayerProperties = new() { CustomProperties = Encoding.UTF8.GetString(properties["customProperties"]) },
            },
            ticket => onResponse!(new CreateTicketResponse(ticket.TicketId, ticket.Token)),
            error => onError!(new CreateTicketError(error.JsonRpcErrorCode, error.Message)));
    }

    private sealed class LogListener(ConcurrentQueue<string> log) : ILoggerProvider, ILogger
    {
        public ILogger CreateLogger(string categoryName) => this;

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            log.Enqueue($"{formatter(state, exception)} {exception}");

        public void Dispose()
        {
        }
    }
}
