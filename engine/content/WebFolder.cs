using System.Collections.Concurrent;
using System.Net;

namespace Zell.Engine.Content;

/// <summary>A folder on a web server. Its files are kept on this machine and only fetched again when the server has newer ones.</summary>
/// <param name="address">The folder's address, with a slash at its end.</param>
/// <param name="copies">Where the files are kept.</param>
/// <param name="patience">For how long the server may keep silent before a file counts as lost.</param>
internal sealed class WebFolder(Uri address, string copies, TimeSpan patience) : IContentFolder
{
    // Large files may take as long as they need; each fetch has an eye on the silence.
    private static readonly HttpClient Client = new() { Timeout = Timeout.InfiniteTimeSpan };

    private readonly ConcurrentDictionary<string, Task> fetched = [];

    public string PathOf(string file) => Path.Combine(copies, address.Host, address.AbsolutePath.Trim('/').Replace('/', '_'), file);

    /// <summary>Fetches a file once; after a failure the next call tries again.</summary>
    public Task Fetch(string file) =>
        fetched.AddOrUpdate(file, _ => FetchNow(file), (_, running) => running.IsFaulted || running.IsCanceled ? FetchNow(file) : running);

    private async Task FetchNow(string file)
    {
        var source = new Uri(address, file);
        var path = PathOf(file);
        using var request = new HttpRequestMessage(HttpMethod.Get, source);
        if (File.Exists(path))
        {
            request.Headers.IfModifiedSince = File.GetLastWriteTimeUtc(path);
        }

        using var silence = new CancellationTokenSource(patience);
        try
        {
            using var response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token)
                .ConfigureAwait(false);
            if (response.StatusCode != HttpStatusCode.NotModified)
            {
                response.EnsureSuccessStatusCode();
                await Keep(response, path, silence).ConfigureAwait(false);
            }
        }
        catch (OperationCanceledException exception)
        {
            throw new ContentException($"{source} can't be fetched: the server is silent.", exception);
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException)
        {
            throw new ContentException($"{source} can't be fetched: {exception.Message}", exception);
        }
    }

    /// <summary>A download that breaks off leaves the old copy as it was.</summary>
    private async Task Keep(HttpResponseMessage response, string path, CancellationTokenSource silence)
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
