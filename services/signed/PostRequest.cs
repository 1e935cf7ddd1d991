namespace Zell.Clankers.Services;

/// <summary>A request that sends some bytes.</summary>
public sealed class PostRequest : IDisposable
{
    public PostRequest(string url, byte[] body)
    {
        Body = body;
        Message = new HttpRequestMessage(HttpMethod.Post, url) { Content = new ByteArrayContent(body) };
    }

    public byte[] Body { get; }

    internal HttpRequestMessage Message { get; }

    public void SetHeader(string name, string value)
    {
        if (!Message.Headers.TryAddWithoutValidation(name, value))
        {
            Message.Content!.Headers.TryAddWithoutValidation(name, value);
        }
    }

    public void Dispose() => Message.Dispose();
}

/// <summary>What came back.</summary>
/// <param name="Text">Empty if it can't be read.</param>
public sealed record WebResponse(PostRequest Request, string Text);

/// <summary>A request brought no good answer.</summary>
public sealed class RequestException(string message, bool isHttpError, bool isNetworkError) : Exception(message)
{
    /// <summary>There was an answer, but none of success.</summary>
    public bool IsHttpError { get; } = isHttpError;

    /// <summary>Nobody answered.</summary>
    public bool IsNetworkError { get; } = isNetworkError;
}
