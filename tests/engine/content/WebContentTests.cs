using System.Net;
using System.Net.Sockets;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Content;

public sealed class WebContentTests : ContentFixture
{
    private readonly HttpListener server = WebServer.Open();
    private readonly List<string> requests = [];

    public override void Dispose()
    {
        server.Close();
        base.Dispose();
    }

    [Fact]
    public void ContentOfAServerIsFetchedWhenItIsNeeded()
    {
        Write("String", "greeting", "hello");
        Write("String", "unused", "");
        var greeting = new CatalogEntry("greeting", "", "String", "greeting.json", [], []);
        ContentCatalog.Write(Path.Combine(Folder, "catalog_game.json"), [greeting]);
        var address = server.Prefixes.Single();
        _ = Task.Run(Answer);
        var content = Runtime.Content;
        content.Properties["Branch"] = "master";
        var catalog = content.LoadCatalog($"{address}[Branch]/catalog_game.json");
        Assert.True(SpinWait.SpinUntil(IsThere, TimeSpan.FromSeconds(20)));
        Assert.Equal("hello", content.Load<string>("greeting").Now());
        Assert.Equal("hello", content.Load<string>("greeting").Now());
        Assert.Equal(["/master/catalog_game.json", "/master/greeting.json"], requests);

        var missing = content.LoadCatalog($"{address}nowhere/catalog_game.json");
        Assert.Contains("nowhere/catalog_game.json can't be fetched", Assert.Throws<ContentException>(missing.Now).Message);

        bool IsThere()
        {
            Runtime.RunFrame(0);
            return catalog.IsDone;
        }
    }

    [Fact]
    public void AServerThatFallsSilentHoldsNobodyUp()
    {
        var content = Runtime.Content;
        content.ServerPatience = TimeSpan.FromSeconds(0.2);
        foreach (var words in new[] { "", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n[" })
        {
            // Nobody waits for the visitor: on a busy machine he may have lost his patience before he came.
            using var silent = new TcpListener(IPAddress.Loopback, 0);
            silent.Start();
            _ = silent.AcceptTcpClientAsync().ContinueWith(
                client => client.Result.GetStream().Write(System.Text.Encoding.ASCII.GetBytes(words)), TaskContinuationOptions.OnlyOnRanToCompletion);
            var catalog = content.LoadCatalog($"http://localhost:{((IPEndPoint)silent.LocalEndpoint).Port}/catalog.json");
            Assert.EndsWith("catalog.json can't be fetched: the server is silent.", Assert.Throws<ContentException>(catalog.Now).Message);
        }
    }

    private async Task Answer()
    {
        while (server.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await server.GetContextAsync();
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                return;
            }

            var path = context.Request.Url!.AbsolutePath;
            var file = Path.Combine(Folder, Path.GetFileName(path));
            if (path.StartsWith("/master/", StringComparison.Ordinal) && File.Exists(file))
            {
                requests.Add(path);
                await context.Response.OutputStream.WriteAsync(await File.ReadAllBytesAsync(file));
            }
            else
            {
                context.Response.StatusCode = 404;
            }

            context.Response.Close();
        }
    }
}
