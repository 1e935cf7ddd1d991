using System.Text.Json;
using Microsoft.AspNetCore.Http.Features;
using Zell.Clankers.Backend.Rpc;

namespace Zell.Clankers.Backend.Reports;

/// <summary>Anybody may report, since reports go out before the login.</summary>
internal static class ReportEndpoints
{
    /// <summary>1,000 captures take half of it.</summary>
    private const int MostBytesOfTest = 4 << 20;

    public static void AddReportMethods(this RpcMethods methods, ReportStore reports)
    {
        methods.Open<EventBatch>("TrackingApi.send", async (caller, batch) =>
        {
            await reports.KeepEvents(caller, batch);
            return null;
        });
        methods.Open<CrashReport>("CrashApi.send", async (_, report) =>
        {
            await reports.KeepCrash(report);
            return null;
        });
    }

    public static void MapPerformanceTests(this WebApplication application) =>
        application.MapPut("/rest/performance/{**path}", async (HttpContext context, ReportStore reports) =>
        {
            context.Features.Get<IHttpMaxRequestBodySizeFeature>()!.MaxRequestBodySize = MostBytesOfTest;
            try
            {
                var test = await JsonSerializer.DeserializeAsync<PerformanceTest>(context.Request.Body, RpcMethods.Json, context.RequestAborted);
                await reports.KeepTest(test ?? new PerformanceTest());
                return Results.Ok();
            }
            catch (Exception refusal) when (refusal is JsonException or RpcException)
            {
                return Results.BadRequest();
            }
        });
}
