using System.Diagnostics;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Zell.Clankers.Backend;
using Zell.Engine;
using Zell.Engine.Storage;

namespace Zell.Clankers.Bench.Services;

/// <summary>How a backend bears many who come at once.</summary>
public sealed class ServicesScenario : IScenario
{
    private const int Clients = 200;
    private const int Rounds = 20;

    // What the lobby needs before it shows anything.
    private static readonly (string Method, string Parameters)[] Lobby =
    [
        ("ApplicationSettingsApi.getSettings", "[]"),
        ("ClankersPlayerAccountApi.getPlayer", "[]"),
        ("ClankersInventoryApi.getInventory", "[]"),
        ("ClankersConfigApi.get", "[]"),
        ("ClankersProductApi.getProducts", "[0]"),
        ("ClankersProductApi.getProducts", "[1]"),
        ("ClankersProductApi.getProducts", "[2]"),
    ];

    public string Name => "services";

    public string Summary => $"a backend to which {Clients} clients log in at once, and an idle frame of one of them";

    public void Run()
    {
        MeasureIdleFrame();
        using var data = DataFolder.Temporary();
        Measure(data.Path).GetAwaiter().GetResult();
    }

    /// <summary>What the SDK and the player's data cost while nothing happens.</summary>
    private static void MeasureIdleFrame()
    {
        Cost empty;
        using (var runtime = new Runtime())
        {
            empty = Figures.Measure(() => runtime.RunFrame(1e-6f));
        }

        using var player = new IdlePlayer();
        var frame = Figures.Measure(player.RunFrame);
        Figures.Print("idle frame", (frame.Nanoseconds - empty.Nanoseconds) / 1000, "µs");
        Figures.Print("idle frame, allocated", frame.Bytes - empty.Bytes, "B");
    }

    private static async Task Measure(string folder)
    {
        await using var backend = await BackendServer.Start("--urls", "http://127.0.0.1:0", "--Data", folder, "--Limits:On", "false");
        var clients = Enumerable.Range(0, Clients).Select(_ => new HttpClient { BaseAddress = backend.Address }).ToList();
        await Visit(clients[0], "warm-up");

        var times = await Task.WhenAll(clients.Select((client, index) => Visit(client, $"client {index}")));
        Array.Sort(times);
        Figures.Print("login to lobby, median", times[Clients / 2], "ms");
        Figures.Print("login to lobby, 99 %", times[Clients * 99 / 100], "ms");

        var start = Stopwatch.GetTimestamp();
        await Task.WhenAll(clients.Select(Ask));
        Figures.Print("requests", Clients * Rounds * Lobby.Length / Stopwatch.GetElapsedTime(start).TotalSeconds, "/s");
        clients.ForEach(client => client.Dispose());
    }

    private static async Task<double> Visit(HttpClient client, string device)
    {
        var start = Stopwatch.GetTimestamp();
        using var login = await Call(client, "IdentityApi.login", $$"""[{"DeviceKey":"{{device.PadRight(32, '.')}}"}]""");
        client.DefaultRequestHeaders.Authorization =
            new AuthenticationHeaderValue("Bearer", login.RootElement.GetProperty("result").GetProperty("SessionKey").GetString());
        await Task.WhenAll(Lobby.Select(call => Call(client, call.Method, call.Parameters)));
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    private static async Task Ask(HttpClient client)
    {
        for (var i = 0; i < Rounds * Lobby.Length; i++)
        {
            var (method, parameters) = Lobby[i % Lobby.Length];
            using var answer = await Call(client, method, parameters);
        }
    }

    private static async Task<JsonDocument> Call(HttpClient client, string method, string parameters)
    {
        using var content = new StringContent($$"""{"jsonrpc":"2.0","id":1,"method":"{{method}}","params":{{parameters}}}""", Encoding.UTF8, "application/json");
        using var answer = await client.PostAsync(new Uri("/", UriKind.Relative), content);
        answer.EnsureSuccessStatusCode();
        return await JsonDocument.ParseAsync(await answer.Content.ReadAsStreamAsync());
    }
}
