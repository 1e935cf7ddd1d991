using System.Net;
using System.Net.Sockets;
using System.Text;
using Microsoft.Extensions.Logging;
using Zell.Clankers.Backend.Limits;
using Zell.Clankers.Backend.Storage;
using Zell.Engine;

namespace Zell.Clankers.Tests.Backends;

public sealed class SessionTests : IDisposable
{
    private readonly RunningBackend backend = new();

    public void Dispose() => backend.Dispose();

    [Fact]
    public void ADeviceKeepsItsPlayerAndItsSessionThroughARestart()
    {
        var (ann, session) = backend.Login("ann");
        Assert.Equal(100000001, ann);
        Assert.Equal(100000002, backend.Login("bob").Player);
        backend.Restart();
        Assert.Equal(ann, backend.Login("ann").Player);
        Assert.Equal("false", (string?)backend.Call(session, "ApplicationSettingsApi.getSettings")[1]!["Value"]);

        // What a thief of the database finds opens no session.
        foreach (var file in Directory.GetFiles(backend.Folder, "*.db*"))
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            var bytes = new byte[stream.Length];
            stream.ReadExactly(bytes);
            Assert.Equal(-1, bytes.AsSpan().IndexOf(Encoding.UTF8.GetBytes(session)));
        }
    }

    [Fact]
    public void ANewSessionHoldsWhateverTheClockSaidBefore()
    {
        for (var i = 0; i < 5; i++)
        {
            backend.Login("ann");
        }

        backend.Get<GameDatabase>().Change(open => open.Run("UPDATE sessions SET created = created + 3600")).Wait();
        var (_, session) = backend.Login("ann");
        Assert.Equal(100, (int?)backend.Call(session, "ClankersInventoryApi.getInventory")["C"]);
        Assert.Equal(5, backend.Get<GameDatabase>().Read(open => open.Value<long>("SELECT count(*) FROM sessions")));
    }

    [Theory]
    [InlineData("{", 200, -32700)]
    [InlineData("[]", 200, -32600)]
    [InlineData("""{"jsonrpc":"2.0","id":"\ud800","method":"\ud800"}""", 200, -32600)]
    [InlineData("""{"jsonrpc":"2.0","method":"Nobody.knows"}""", 200, -32601)]
    [InlineData("""{"jsonrpc":"2.0","method":"IdentityApi.login","params":[7]}""", 200, -32602)]
    [InlineData("""{"jsonrpc":"2.0","method":"IdentityApi.login","params":[{"DeviceKey":"short"}]}""", 200, -32602)]
    [InlineData("""{"jsonrpc":"2.0","method":"ApplicationSettingsApi.getSettings","params":[]}""", 401, -32001)]
    public void WhatIsNoCallGetsAnError(string body, int status, int code)
    {
        using var answer = backend.Send("guessed", new StringContent(body));
        Assert.Equal(status, (int)answer.StatusCode);
        Assert.Contains($"\"code\":{code}", answer.Content.ReadAsStringAsync().Result, StringComparison.Ordinal);
    }

    [Fact]
    public void AFloodStopsNoPlayerBehindTheSameAddress()
    {
        using var strict = new RunningBackend("--Limits:Requests", "5", "--Limits:RequestsPerSecond", "1");
        var (_, session) = strict.Login("ann");
        var (bob, _) = strict.Login("bob");
        var turnedAway = 0;
        for (var i = 0; i < 20; i++)
        {
            using var guess = strict.Send("guessed", new StringContent("{}"));
            turnedAway += guess.StatusCode == HttpStatusCode.TooManyRequests ? 1 : 0;
            Assert.Equal(100, (int?)strict.Call(session, "ClankersInventoryApi.getInventory")["C"]);
            Assert.Equal(bob, strict.Login("bob").Player);
        }

        Assert.NotEqual(0, turnedAway);
    }

    [Fact]
    public void HugeCallsAndFloodsAreTurnedAway()
    {
        using var strict = new RunningBackend("--Limits:Requests", "5", "--Limits:RequestsPerSecond", "1");
        using var huge = strict.Send(null, new ByteArrayContent(new byte[2 << 20]));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, huge.StatusCode);

        // Each second lets another call through.
        TimeSpan? pause = null;
        Assert.True(SpinWait.SpinUntil(() => (pause = Flood()) is not null, TimeSpan.FromSeconds(20)));
        Assert.InRange(pause!.Value.TotalSeconds, 1, 10);

        TimeSpan? Flood()
        {
            using var answer = strict.Send(null, new StringContent("{}"));
            return answer.StatusCode == HttpStatusCode.TooManyRequests ? answer.Headers.RetryAfter!.Delta : null;
        }
    }

    [Fact]
    public void AClientNeedsNoMoreThanTwoConnections()
    {
        using var strict = new RunningBackend("--Limits:Connections", "2");
        using var runtime = new Runtime();
        var answers = Enumerable.Range(0, 20)
            .Select(_ => runtime.Web.Send(new HttpRequestMessage(HttpMethod.Get, new Uri(strict.Address, "fleets/local")), TimeSpan.FromSeconds(20)));
        Assert.All(Task.WhenAll(answers).Result, answer => Assert.Equal(HttpStatusCode.OK, answer.Status));
    }

    /// <summary>Each with his two connections, and with all that the lobby asks.</summary>
    [Fact]
    public async Task AHundredPlayersBehindOneAddressGetIn()
    {
        var answers = await Task.WhenAll(Enumerable.Range(0, 100).Select(async number =>
        {
            using var client = new HttpClient(new SocketsHttpHandler { MaxConnectionsPerServer = 2 }) { BaseAddress = backend.Address };
            var device = $"player {number}".PadRight(32, '.');
            using var login = await client.PostAsync("/", new StringContent($$"""{"jsonrpc":"2.0","method":"IdentityApi.login","params":[{"DeviceKey":"{{device}}"}]}"""));
            var lobby = await Task.WhenAll(Enumerable.Range(0, 7).Select(_ => client.GetAsync("/fleets/local")));
            return lobby.Append(login).Select(answer => answer.StatusCode).ToList();
        }));
        Assert.All(answers.SelectMany(status => status), status => Assert.Equal(HttpStatusCode.OK, status));
    }

    [Fact]
    public void AFloodOfRefusalsIsOneLineInTheLog()
    {
        var log = new CountingLog();
        var refusals = new Refusals(log);
        for (var i = 0; i < 1000; i++)
        {
            refusals.Add(IPAddress.Loopback);
        }

        Assert.Equal(1, log.Lines);
    }

    [Fact]
    public void WhoHoldsConnectionsOpenKeepsNobodyElseOut()
    {
        using var strict = new RunningBackend("--Limits:Connections", "2");
        using var first = Connect();
        using var second = Connect();
        using var third = Connect();
        TcpClient[] all = [first, second, third];

        // They are served side by side, so any of them may have come too late. Well before silence itself would end them, one has to go.
        Assert.True(SpinWait.SpinUntil(() => Array.Exists(all, IsShownOut), TimeSpan.FromSeconds(15)));
        var held = Array.FindAll(all, client => !IsShownOut(client));
        Assert.Equal(2, held.Length);

        held[0].Close();
        Assert.True(SpinWait.SpinUntil(IsServed, TimeSpan.FromSeconds(20)));

        // Nobody has asked anything, so there is nothing to read but the end.
        static bool IsShownOut(TcpClient client) => client.Client.Poll(0, SelectMode.SelectRead);

        // Whoever says nothing is shown out after a while, too.
        TcpClient Connect() => new("127.0.0.1", strict.Address.Port) { ReceiveTimeout = 10_000 };

        bool IsServed()
        {
            using var next = Connect();
            try
            {
                next.GetStream().Write("GET /fleets/local HTTP/1.0\r\n\r\n"u8);
                return next.GetStream().Read(new byte[1]) == 1;
            }
            catch (IOException)
            {
                return false;
            }
        }
    }

    private sealed class CountingLog : ILogger
    {
        public int Lines { get; private set; }

        public IDisposable? BeginScope<TState>(TState state)
            where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) => Lines++;
    }
}
