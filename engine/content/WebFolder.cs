using System.Collections.Concurrent;
using Zell.Engine.Web;

namespace Zell.Engine.Content;

/// <summary>A folder on a web server. Its files are kept on this machine and only fetched again when the server has newer ones.</summary>
/// <param name="web">Fetches the files.</param>
/// <param name="address">The folder's address, with a slash at its end.</param>
/// <param name="copies">Where the files are kept.</param>
/// <param name="patience">For how long the server may keep silent before a file counts as lost.</param>
internal sealed class WebFolder(WebClient web, Uri address, string copies, TimeSpan patience) : IContentFolder
{
    private readonly ConcurrentDictionary<string, Task> fetched = [];

    public string PathOf(string file) => Path.Combine(copies, address.Host, address.AbsolutePath.Trim('/').Replace('/', '_'), file);

    /// <summary>Fetches a file once; after a failure the next call tries again.</summary>
    public Task Fetch(string file) =>
        fetched.AddOrUpdate(file, _ => FetchNow(file), (_, running) => running.IsFaulted || running.IsCanceled ? FetchNow(file) : running);

    private async Task FetchNow(string file)
    {
        var source = new Uri(address, file);
        try
        {
            await web.Fetch(source, PathOf(file), patience).ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is HttpRequestException or IOException or TimeoutException)
        {
            throw new ContentException($"{source} can't be fetched: {exception.Message}", exception);
        }
    }
}
