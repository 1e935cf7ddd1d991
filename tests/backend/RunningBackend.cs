using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;
using Zell.Clankers.Backend;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.Backends;

/// <summary>A backend of its own for a test, on any free port and with a folder that goes with it.</summary>
internal sealed class RunningBackend : IDisposable
{
    private readonly DataFolder data = DataFolder.Temporary();
    private string[] settings;
    private readonly HttpClient client = new();
    private BackendServer server;

    public RunningBackend(params string[] settings)
    {
        // On a busy machine a server needs long to start.
        this.settings = ["--urls", "http://127.0.0.1:0", "--Data", data.Path, "--Servers:ReadySeconds", "90", .. settings];
        server = Wait(() => BackendServer.Start(this.settings));
    }

    public Uri Address => server.Address;

    public T Get<T>()
        where T : notnull => server.Services.GetRequiredService<T>();

    public string Folder => data.Path;

    /// <summary>Ends it and starts it again, as after a crash or an update.</summary>
    public void Restart()
    {
        settings = ["--urls", Address.ToString(), .. settings[2..]];
        Wait(Stop);
        server = Wait(() => BackendServer.Start(settings));
    }

    /// <summary>The result of a call, or its error.</summary>
    public JsonNode Call(string? session, string method, params JsonNode?[] parameters)
    {
        var call = new JsonObject { ["jsonrpc"] = "2.0", ["id"] = 1, ["method"] = method, ["params"] = new JsonArray(parameters) };
        using var answer = Send(session, new StringContent(call.ToJsonString()));
        var text = answer.Content.ReadAsStringAsync().GetAwaiter().GetResult();
        var reply = JsonNode.Parse(text)!;
        return reply["result"] ?? reply["error"]!;
    }

    public HttpResponseMessage Send(string? session, HttpContent content, string path = "/") => Ask(HttpMethod.Post, session, path, content);

    public HttpResponseMessage Ask(HttpMethod method, string? session, string path, HttpContent? content = null)
    {
        using var request = new HttpRequestMessage(method, new Uri(Address, path)) { Content = content };
        request.Headers.Authorization = session is null ? null : new("Bearer", session);
        return client.SendAsync(request).GetAwaiter().GetResult();
    }

    /// <summary>The player of a device, logged in.</summary>
    public (long Player, string Session) Login(string device)
    {
        var login = Call(null, "IdentityApi.login", new JsonObject { ["DeviceKey"] = device.PadRight(32, '.') });
        return ((long)login["CoreUserId"]!, (string)login["SessionKey"]!);
    }

    public void Dispose()
    {
        Wait(Stop);
        client.Dispose();
        data.Dispose();
    }

    /// <summary>Beside the frame: an engine on this thread would wait for itself.</summary>
    private static T Wait<T>(Func<Task<T>> work) => Task.Run(work).GetAwaiter().GetResult();

    private async Task<bool> Stop()
    {
        await server.DisposeAsync();
        return true;
    }
}
