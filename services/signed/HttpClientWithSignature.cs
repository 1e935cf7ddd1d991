/*
 * Wraps JSON in a signed POST and returns a promise that the requester's callback settles later,
 * so a failure before the hand-over is thrown while a later one rejects the promise.
 */
using System.Text;
using Orvane.Core;

namespace Zell.Clankers.Services;

public interface IHttpClient
{
    IPromise<WebResponse> Post(string url, string json);
}

/// <summary>Sends JSON with a signature.</summary>
public sealed class HttpClientWithSignature(IRequestSigner signer, IAsyncHttpRequester requester) : IHttpClient
{
    public IPromise<WebResponse> Post(string url, string json)
    {
        var request = new PostRequest(url, Encoding.UTF8.GetBytes(json));
        try
        {
            // HmacSha256RequestSigner hashes only the body, so the header set next isn't covered
            // by the signature.
            signer.SignRequest(request);
            request.SetHeader("Content-Type", "application/json");
            var answer = new Promise<WebResponse>();
            requester.RequestAndDispose(request, (response, exception) =>
            {
                if (exception is null)
                {
                    answer.Resolve(response);
                }
                else
                {
                    answer.Reject(exception);
                }
            });
            return answer;
        }
        catch (Exception exception)
        {
            // The caller gets no promise on this path, so the request is released here before the
            // error is wrapped and thrown.
            request.Dispose();
            throw new InvalidOperationException($"Unexpected Exception on Post: {exception.Message}", exception);
        }
    }
}
