using System.Net;
using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Matchmaking.Qos;
using Zell.Clankers.Services;

namespace Zell.Clankers.Backend.Matches;

/// <summary>What clients ask of the matchmaker while they wait.</summary>
internal static class MatchmakerEndpoints
{
    public static void MapMatchmaker(this WebApplication application)
    {
        application.MapGet("/tickets/{id}", (string id, HttpContext context, Sessions sessions, Matchmaker matchmaker) => ForPlayer(context, sessions, player =>
            matchmaker.Ask(id, player) is { } ticket ? Results.Json(new { ticket.Assignment }, RpcMethods.Json) : Results.NotFound()));
        application.MapDelete("/tickets/{id}", (string id, HttpContext context, Sessions sessions, Matchmaker matchmaker) => ForPlayer(context, sessions, player =>
            matchmaker.Delete(id, player) ? Results.Ok() : Results.NotFound()));
        application.MapGet("/fleets/{id}", (HttpContext context, QosEcho echo, BackendAddress address) => Results.Json(
            new[] { new QosServer { locationid = 1, regionid = "local", ipv4 = address.ForPlayer(context.Connection.LocalIpAddress), port = echo.Port } },
            RpcMethods.Json));
    }

    public static void AddMatchMethods(this RpcMethods methods, Matchmaker matchmaker, MatchRecords matches)
    {
        methods.ForPlayers<ClankersRequestMatchRequestDto>(
            "ClankersMatchApi.requestMatch", (caller, request) => Task.FromResult<object?>(matchmaker.RequestMatch(caller, request)));
        methods.ForPlayers<ClankersEndMatchResultsRequestDto>(
            "ClankersMatchApi.getEndMatchResults", (caller, request) => Task.FromResult<object?>(matches.ResultOf(request.MId, caller.Player)));
    }

    private static IResult ForPlayer(HttpContext context, Sessions sessions, Func<long, IResult> answer)
    {
        try
        {
            return answer(sessions.PlayerOf(context));
        }
        catch (RpcException)
        {
            return Results.StatusCode((int)HttpStatusCode.Unauthorized);
        }
    }
}
