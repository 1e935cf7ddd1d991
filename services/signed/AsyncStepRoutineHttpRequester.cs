using System.Collections;
using System.Text;
using Zell.Engine;
using Zell.Engine.Web;

namespace Zell.Clankers.Services;

public interface IAsyncHttpRequester
{
    /// <param name="responseHandler">Gets the answer, and what was wrong with it, if something was.</param>
    void RequestAndDispose(PostRequest request, Action<WebResponse, RequestException?> responseHandler);
}

/// <summary>Sends requests while the frames go on.</summary>
public sealed class AsyncStepRoutineHttpRequester(IStepRoutineRunner runner) : IAsyncHttpRequester
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    public void RequestAndDispose(PostRequest request, Action<WebResponse, RequestException?> responseHandler) =>
        runner.StartStepRoutine(Send(request, responseHandler));

    private static IEnumerator Send(PostRequest request, Action<WebResponse, RequestException?> responseHandler)
    {
        using (request)
        {
            var answer = Runtime.Current.Web.Send(request.Message, Patience);
            while (!answer.IsCompleted)
            {
                yield return null;
            }

            var text = answer.IsCompletedSuccessfully ? Encoding.UTF8.GetString(answer.Result.Body) : "";
            responseHandler(new WebResponse(request, text), FaultOf(answer));
        }
    }

    private static RequestException? FaultOf(Task<WebAnswer> answer)
    {
        if (!answer.IsCompletedSuccessfully)
        {
            return new RequestException(answer.Exception?.InnerException?.Message ?? "The request was broken off.", isHttpError: false, isNetworkError: true);
        }

        var status = (int)answer.Result.Status;
        return status is >= 200 and < 300
            ? null
            : new RequestException($"HTTP {status} {answer.Result.Status}", isHttpError: true, isNetworkError: false);
    }
}
