using System.Text.Json;
using Zell.Clankers.Backend.Reports;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Services;

namespace Zell.Clankers.Backend.Matches;

/// <summary>Takes what the servers of matches report. The signature says for which match one speaks, and for no other.</summary>
internal sealed class SecureEndpoint(SigningKeys keys, MatchRecords matches, ReportStore reports)
{
    private const int MostBytes = 1 << 16;

    public async Task Answer(HttpContext context, long match)
    {
        var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body, context.RequestAborted);
        if (body.Length > MostBytes)
        {
            context.Response.StatusCode = StatusCodes.Status413PayloadTooLarge;
            return;
        }

        if (!keys.IsSigned(match, body.ToArray(), context.Request.Headers[HmacSha256RequestSigner.Header].ToString()))
        {
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }

        object answer;
        try
        {
            using var call = JsonDocument.Parse(body.ToArray());
            answer = new { jsonrpc = "2.0", id = 0, result = await Call(match, call.RootElement) };
        }
        catch (Exception refusal) when (refusal is JsonException or RpcException or InvalidOperationException or KeyNotFoundException)
        {
            answer = new { jsonrpc = "2.0", id = 0, error = refusal.Message };
        }

        await context.Response.WriteAsJsonAsync(answer, RpcMethods.Json);
    }

    private async Task<object> Call(long match, JsonElement call)
    {
        var parameter = call.GetProperty("params")[0];
        switch (call.GetProperty("method").GetString())
        {
            case "ClankersMatchSecureApi.initMatch":
                return new ClankersInitMatchResponseDto { MatchId = match };

            case "ClankersMatchSecureApi.postMatchResults":
                var results = Read<ClankersPostMatchResultsRequestDto>(parameter);
                RefuseOther(match, results.MId);
                await matches.Finish(match, results.P ?? []);
                return new object();

            case "ClankersTrackingSecureApi.CK_MT_DGS_Start":
                var start = Read<CK_MT_DGS_StartRequestDto>(parameter);
                RefuseOther(match, start.MatchId);
                await matches.Arrive(match, start.CoreUserId);
                await reports.KeepServerEvent("CK_MT_DGS_Start", match, start.CoreUserId, start.FunnelId, start.ClientTimeSeconds, null);
                return new object();

            case "ClankersTrackingSecureApi.CK_MT_DGS_GameStart":
                var begin = Read<CK_MT_DGS_GameStartRequestDto>(parameter);
                RefuseOther(match, begin.MatchId);
                await matches.EnsurePlays(match, begin.CoreUserId);
                await reports.KeepServerEvent("CK_MT_DGS_GameStart", match, begin.CoreUserId, begin.FunnelId, begin.ClientTimeSeconds, begin.TeamId);
                return new object();

            default:
                throw new RpcException(RpcException.UnknownMethod, "There is no such method.");
        }
    }

    private static T Read<T>(JsonElement parameter)
        where T : class => parameter.Deserialize<T>(RpcMethods.Json) ?? throw RpcException.Invalid($"One {typeof(T).Name} is expected.");

    private static void RefuseOther(long match, long named)
    {
        if (match != named)
        {
            throw RpcException.Invalid("A server speaks for its own match only.");
        }
    }
}
