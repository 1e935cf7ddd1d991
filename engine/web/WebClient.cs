using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Zell.Engine.Web;

/// <summary>
/// Everything that the program asks of web servers. Requests run beside the frame, each within a limit of time; what is still
/// open when the engine ends is broken off.
/// </summary>
public sealed class WebClient : IDisposable
{
    // A hundred players may sit behind one address, and servers allow it only so many.
    private const int MostConnections = 2;

    // Servers close what is idle for longer, perhaps just when something is sent.
    private static readonly TimeSpan LongestIdle = TimeSpan.FromSeconds(15);

    // Each request has a limit of its own.
    private readonly Lazy<HttpClient> client;
    private readonly CancellationTokenSource end = new();

    // One at a time, so that short requests needn't wait for them.
    private readonly SemaphoreSlim downloads = new(1);
    private readonly X509Certificate2Collection trusted = [];

    internal WebClient() => client = new Lazy<HttpClient>(() => new HttpClient(new SocketsHttpHandler
    {
        SslOptions = { RemoteCertificateValidationCallback = IsTrusted },
        MaxConnectionsPerServer = MostConnections,
        PooledConnectionIdleTimeout = LongestIdle,
    }) { Timeout = Timeout.InfiniteTimeSpan });

    /// <summary>Trusts servers with this certificate, or with one that it vouches for, besides those that the system trusts.</summary>
    /// <param name="certificate">In PEM form.</param>
    public void Trust(string certificate) => trusted.ImportFromPem(certificate);

    /// <summary>Sends a request and reads the whole answer, whatever its status.</summary>
    /// <exception cref="TimeoutException">The answer was not here in time.</exception>
    /// <exception cref="HttpRequestException">The server can't be reached, or its answer is larger than allowed.</exception>
    public async Task<WebAnswer> Send(HttpRequestMessage request, TimeSpan limit, long mostBytes = 16 << 20)
    {
        using var time = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        time.CancelAfter(limit);
        try
        {
            using var response = await client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, time.Token)
                .ConfigureAwait(false);
            await response.Content.LoadIntoBufferAsync(mostBytes, time.Token).ConfigureAwait(false);
            var body = await response.Content.ReadAsByteArrayAsync(time.Token).ConfigureAwait(false);
            return new WebAnswer(response.StatusCode, body, response.Headers.RetryAfter?.Delta);
        }
        catch (OperationCanceledException exception) when (!end.IsCancellationRequested)
        {
            throw new TimeoutException($"{request.RequestUri} doesn't answer.", exception);
        }
    }

    /// <summary>
    /// Keeps a file of a server at the given path, unless the one there is as new. A download that breaks off leaves the old one.
    /// </summary>
    /// <param name="source">The file's address.</param>
    /// <param name="path">Where it is kept.</param>
    /// <param name="patience">For how long the server may keep silent; a large file may take as long as it needs.</param>
    /// <exception cref="TimeoutException">The server fell silent.</exception>
    /// <exception cref="HttpRequestException">The server can't be reached, or refuses.</exception>
    public async Task Fetch(Uri source, string path, TimeSpan patience)
    {
        await downloads.WaitAsync(end.Token).ConfigureAwait(false);
        try
        {
            // Somebody may stop the frame to wait for it: none of it may have to come back there.
            await Task.Run(() => FetchNow(source, path, patience)).ConfigureAwait(false);
        }
        finally
        {
            downloads.Release();
        }
    }

    public void Dispose()
    {
        end.Cancel();
        if (client.IsValueCreated)
        {
            client.Value.Dispose();
        }
    }

    private async Task FetchNow(Uri source, string path, TimeSpan patience)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, source);
        if (File.Exists(path))
        {
            request.Headers.IfModifiedSince = File.GetLastWriteTimeUtc(path);
        }

        using var silence = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        silence.CancelAfter(patience);
        try
        {
            using var response = await client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token)
                .ConfigureAwait(false);
            if (response.StatusCode != System.Net.HttpStatusCode.NotModified)
            {
                response.EnsureSuccessStatusCode();
                await Keep(response, path, patience, silence).ConfigureAwait(false);
            }
        }
        catch (OperationCanceledException exception) when (!end.IsCancellationRequested)
        {
            throw new TimeoutException("the server is silent.", exception);
        }
    }

    /// <exception cref="AuthenticationException">The server's certificate isn't trusted, for the reason that stands in there.</exception>
    private bool IsTrusted(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors) =>
        errors == SslPolicyErrors.None || (errors == SslPolicyErrors.RemoteCertificateChainErrors && IsVouchedFor(certificate, chain))
            ? true
            : throw new AuthenticationException(
                $"The certificate isn't trusted ({errors}). {string.Join(' ', (chain?.ChainStatus ?? []).Select(status => status.StatusInformation))}");

    private bool IsVouchedFor(X509Certificate? certificate, X509Chain? shown)
    {
        if (trusted.Count == 0 || certificate is not X509Certificate2 own)
        {
            return false;
        }

        using var other = new X509Chain();
        other.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
        other.ChainPolicy.CustomTrustStore.AddRange(trusted);

        // Between the two may stand others, which the server sends along.
        other.ChainPolicy.ExtraStore.AddRange(shown?.ChainPolicy.ExtraStore ?? []);
        other.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        return other.Build(own);
    }

    private static async Task Keep(HttpResponseMessage response, string path, TimeSpan patience, CancellationTokenSource silence)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var unfinished = path + ".part";
        await using (var copy = File.Create(unfinished))
        {
            await using var body = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
            var block = new byte[1 << 16];
            for (int count; (count = await body.ReadAsync(block, silence.Token).ConfigureAwait(false)) > 0;)
            {
                silence.CancelAfter(patience);
                await copy.WriteAsync(block.AsMemory(0, count)).ConfigureAwait(false);
            }
        }

        if (response.Content.Headers.LastModified is { } changed)
        {
            File.SetLastWriteTimeUtc(unfinished, changed.UtcDateTime);
        }

        File.Move(unfinished, path, overwrite: true);
    }
}
