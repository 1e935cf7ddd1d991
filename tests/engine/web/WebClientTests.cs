using System.Net;
using System.Net.Sockets;
using System.Text;
using Zell.Engine;

namespace Zell.Clankers.Tests.Web;

public sealed class WebClientTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly TcpListener server = new(IPAddress.Loopback, 0);

    public WebClientTests() => server.Start();

    public void Dispose()
    {
        runtime.Dispose();
        server.Dispose();
    }

    [Fact]
    public void AnAnswerIsReadWhateverItsStatus()
    {
        var answer = Ask(TimeSpan.FromSeconds(30));
        Assert.True(SpinWait.SpinUntil(server.Pending, TimeSpan.FromSeconds(20)));
        using var connection = server.AcceptTcpClient();
        connection.GetStream().Write("HTTP/1.1 429 Slowly\r\nRetry-After: 7\r\nContent-Length: 4\r\n\r\nbusy"u8);
        var (status, body, pause) = answer.GetAwaiter().GetResult();
        Assert.Equal((HttpStatusCode.TooManyRequests, "busy", TimeSpan.FromSeconds(7)), (status, Encoding.UTF8.GetString(body), pause));
    }

    [Fact]
    public void ASilentServerAndTheEndOfTheProgramBreakARequestOff()
    {
        Assert.Throws<TimeoutException>(() => Ask(TimeSpan.FromSeconds(0.1)).GetAwaiter().GetResult());
        var open = Ask(TimeSpan.FromSeconds(30));
        runtime.Dispose();
        Assert.ThrowsAny<OperationCanceledException>(() => open.GetAwaiter().GetResult());
    }

    private async Task<Zell.Engine.Web.WebAnswer> Ask(TimeSpan limit)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/");
        return await runtime.Web.Send(request, limit).ConfigureAwait(false);
    }
}
