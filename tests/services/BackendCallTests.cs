using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Text;
using System.Text.Json;
using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Vantor;
using Zell.Vantor.Native;

namespace Zell.Clankers.Tests.Services;

/// <summary>What the game makes of everything that a backend may answer.</summary>
public sealed class BackendCallTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly HttpListener listener = WebServer.Open();
    private readonly VantorInitializer initializer = new();
    private readonly List<string> requests = [];
    private readonly string address;
    private Func<string, string, (int Status, string Body)> answer = (_, _) => (200, """{"result":{}}""");
    private int secondsOfQuiet = 1;

    public BackendCallTests()
    {
        address = listener.Prefixes.Single();
        _ = Task.Run(Serve);
        var provider = new SceneObject("Configuration") { IsActive = false };
        provider.Add<ConfigurationProvider>().Configs = [new VantorRunConfiguration { ServerUrl = address, ZellAppId = 7 }];
        provider.SetActive(true);
        runtime.Routines.Start(initializer.Init()!);
    }

    public void Dispose()
    {
        initializer.Destroy();
        runtime.Dispose();
        listener.Close();
    }

    [Theory]
    [InlineData(200, """{"id":1,"result":{"N":"Ann"}}""", "VANTOR_JSON_RPC_RESULT_OK", """{"N":"Ann"}""", null)]
    [InlineData(200, """{"id":1,"error":{"code":-32601,"message":"M","data":"D"}}""", "VANTOR_JSON_RPC_RESULT_RPC_ERROR", null, "-32601 M D")]
    [InlineData(200, """{"id":1,"error":"no"}""", "VANTOR_JSON_RPC_RESULT_RPC_ERROR", null, "0 no ")]
    [InlineData(200, "<html>", "VANTOR_JSON_RPC_RESULT_ERROR", null, null)]
    [InlineData(500, "", "VANTOR_JSON_RPC_RESULT_ERROR", null, null)]
    [InlineData(200, "[]", "VANTOR_JSON_RPC_RESULT_ERROR", null, null)]
    public void EveryAnswerHasAResult(int status, string body, string result, string? data, string? error)
    {
        answer = (_, _) => (status, body);
        var response = Call();
        Assert.Equal((result, data), ($"{response.Result}", response.Data));
        Assert.Equal(error, response.Error is null ? null : $"{response.Error.code} {response.Error.message} {response.Error.data}");
    }

    [Fact]
    public void ABackendThatAsksForQuietGetsIt()
    {
        answer = (_, _) => (429, "");
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE, Call().Result);
        answer = (_, _) => (200, """{"result":{}}""");
        Thread.Sleep(1100);
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, Call().Result);

        (answer, secondsOfQuiet) = ((_, _) => (429, ""), 1000);
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE, Call().Result);
        requests.Clear();
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE, Call().Result);
        Assert.Empty(requests);
    }

    [Fact]
    public void QuietForWhatAnybodyMaySendDoesNotSilenceThePlayer()
    {
        answer = (_, _) => (200, """{"result":{"CoreUserId":100000001,"SessionKey":"key"}}""");
        LogIn();
        answer = (method, _) => method == "IdentityApi.login" ? (429, "") : (200, """{"result":{}}""");
        var isRefused = false;
        initializer.Identity!.AutomaticLogin(_ => Assert.Fail("Nobody lets him in."), _ => isRefused = true, out var handler);
        RunUntil(() => isRefused);
        handler!.Dispose();
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, Call().Result);
    }

    [Fact]
    public void ASessionThatHasEndedIsRenewedOnce()
    {
        var logins = 0;
        answer = (method, key) => method == "IdentityApi.login"
            ? (200, $$$"""{"result":{"CoreUserId":100000001,"SessionKey":"key {{{++logins}}}"}}""")
            : key == "Bearer key 2" ? (200, """{"result":{}}""") : (401, """{"error":{"code":1,"message":"ended"}}""");
        LogIn();
        Assert.Equal("key 1", initializer.SessionKeyProvider!.Get());
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK, Call().Result);
        Assert.Equal("key 2", initializer.SessionKeyProvider.Get());

        answer = (method, _) => method == "IdentityApi.login" ? (200, """{"result":{"CoreUserId":100000001,"SessionKey":"other"}}""") : (401, "{}");
        requests.Clear();
        Assert.Equal(JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR, Call().Result);
        Assert.Equal(["Test.call", "IdentityApi.login", "Test.call"], requests);
    }

    [Fact]
    public void TheKeyOfTheMachineIsItsOwnersAlone()
    {
        answer = (_, _) => (200, """{"result":{"CoreUserId":100000001,"SessionKey":"k"}}""");
        LogIn();
        var file = runtime.DataFolder.PathOf("nonSynced/identity.json");
        Assert.Contains(address, File.ReadAllText(file));
        if (!OperatingSystem.IsWindows())
        {
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }
    }

    [Fact]
    public void WhereTheKeyCannotBeKeptTheLineIsNotToBlame()
    {
        Directory.CreateDirectory(runtime.DataFolder.PathOf("nonSynced/identity.json"));
        using var identity = new IdentityManager(initializer.Identity!);
        identity.LoginPlayer();
        RunUntil(() => identity.HasFailedHere);
    }

    [Fact]
    public void WhoComesToANewAddressReadsWhichAccountsAreKept()
    {
        answer = (_, _) => (200, """{"result":{"CoreUserId":100000001,"SessionKey":"k"}}""");
        runtime.DataFolder.Write("nonSynced/identity.json", """{"http://old.example.org":"secret"}""");
        var lines = new ConcurrentQueue<string>();
        EngineLog.Written += Note;
        LogIn();
        LogIn();
        EngineLog.Written -= Note;
        var line = Assert.Single(lines, text => text.Contains("http://old.example.org", StringComparison.Ordinal));
        Assert.Contains(address.TrimEnd('/'), line, StringComparison.Ordinal);
        Assert.DoesNotContain("secret", line, StringComparison.Ordinal);

        void Note(LogEntry entry) => lines.Enqueue(entry.Message);
    }

    [Fact]
    public void EventsAreCompletedAndKeepTheirBatchUntilItHasArrived()
    {
        const string happened = """{"ver":2,"id":8200016,"params":[0,"",5,null],"fill":["coreUserId","installId",null,null]}""";
        var complete = NativeTracking.Complete(happened, "42", "copy")!;
        Assert.Equal("""{"ver":2,"id":8200016,"params":[42,"copy",5,null]}""", complete);
        Assert.Equal(complete, NativeTracking.Complete(complete, "", "copy"));
        Assert.Null(NativeTracking.Complete("nonsense", "42", "copy"));
        Assert.Null(NativeTracking.Complete("""{"id":1,"params":["half \uD83D"],"fill":[]}""", "42", "copy"));

        var events = new EventFile(runtime.DataFolder);
        events.Add(["a", "b"]);
        var batch = events.Next()!;
        events.Add(["c"]);
        var next = new EventFile(runtime.DataFolder);
        Assert.Equal((batch.Id, "a b"), (next.Next()!.Id, string.Join(' ', next.Next()!.Events)));
        next.Remove(next.Next()!);
        Assert.Equal(["c"], next.Next()!.Events);
        next.Add([.. Enumerable.Repeat(new string('x', 1000), 1100)]);
        Assert.InRange(new FileInfo(runtime.DataFolder.PathOf("events.jsonl")).Length, 1_000_000, 1 << 20);
    }

    [Fact]
    public void AFullFileOfEventsIsStillSentInBatches()
    {
        var events = new EventFile(runtime.DataFolder);
        events.Add([.. Enumerable.Repeat(new string('x', 1000), 1047), new string('y', 500)]);
        var batch = events.Next()!;
        Assert.True(Guid.TryParse(batch.Id, out _));
        Assert.Equal(new string('x', 1000), batch.Events[^1]);
    }

    private void LogIn()
    {
        var isDone = false;
        initializer.Identity!.AutomaticLogin(_ => isDone = true, error => Assert.Fail($"{error}"), out var handler);
        RunUntil(() => isDone);
        handler!.Dispose();
    }

    private JsonRpcResponse Call()
    {
        JsonRpcResponse? response = null;
        initializer.JsonRpc!.Invoke(address, "Test.call", "[]", JsonRpcFlag.VANTOR_JSON_RPC_FLAG_NONE, came => response = came, out var handler);
        RunUntil(() => response is not null);
        handler!.Dispose();
        return response!;
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var began = Stopwatch.GetTimestamp(); !isDone(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(began) < TimeSpan.FromSeconds(20), "The answer doesn't come.");
            runtime.RunFrame(1 / 60f);
        }
    }

    private async Task Serve()
    {
        while (listener.IsListening)
        {
            var context = await listener.GetContextAsync();
            using var call = await JsonDocument.ParseAsync(context.Request.InputStream);
            var method = call.RootElement.GetProperty("method").GetString()!;
            requests.Add(method);
            var (status, body) = answer(method, context.Request.Headers["Authorization"] ?? "");
            context.Response.StatusCode = status;
            context.Response.Headers["Retry-After"] = $"{secondsOfQuiet}";
            context.Response.Close(Encoding.UTF8.GetBytes(body), willBlock: true);
        }
    }
}
