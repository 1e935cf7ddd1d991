using System.Globalization;
using Zell.Clankers.Backend.Limits;
using Zell.Clankers.Backend.Players;

namespace Zell.Clankers.Backend;

/// <summary>Turns away whoever asks too much or too long before anything is done for them.</summary>
internal sealed class RequestLimiter(RequestDelegate next, RequestLimits limits, Sessions sessions)
{
    public async Task InvokeAsync(HttpContext context)
    {
        try
        {
            await limits.CountRequest(context, sessions.Recognize);
            await next(context);
        }
        catch (TooManyException refusal)
        {
            context.Response.Headers.RetryAfter = Math.Max(1, Math.Ceiling(refusal.Wait.TotalSeconds)).ToString(CultureInfo.InvariantCulture);
            context.Response.StatusCode = StatusCodes.Status429TooManyRequests;
        }
        catch (BadHttpRequestException refusal) when (!context.Response.HasStarted)
        {
            context.Response.StatusCode = refusal.StatusCode;
        }
        catch (OperationCanceledException) when (context.RequestAborted.IsCancellationRequested)
        {
            // Nobody is there any more to read an answer.
        }
    }
}
