using System.Text.Json;
using Zell.Clankers.Accounts;
using Zell.Clankers.Backend.Players;

namespace Zell.Clankers.Backend.Rpc;

/// <summary>Answers the game's calls: JSON-RPC 2.0, one call a request.</summary>
internal static class RpcEndpoint
{
    public static async Task Answer(HttpContext context, RpcMethods methods, Sessions sessions, ILogger<RpcMethods> log)
    {
        string? id = null;
        try
        {
            using var call = await Read(context);
            var request = call.RootElement;
            id = Id(request);
            var (method, parameters) = Parse(request, methods);
            var player = method.NeedsPlayer ? sessions.PlayerOf(context) : 0;
            var result = await method.Call(new Caller(context, player), parameters);
            await Write(context, 200, id, writer =>
            {
                writer.WritePropertyName("result");
                if (result is JsonText json)
                {
                    writer.WriteRawValue(json.Text);
                }
                else
                {
                    JsonSerializer.Serialize(writer, result ?? new object(), RpcMethods.Json);
                }
            });
        }
        catch (RpcException refusal)
        {
            await Refuse(context, refusal.Code == RpcException.NotLoggedIn ? 401 : 200, id, refusal.Code, refusal.Message);
        }
        catch (AccountException refusal)
        {
            await Refuse(context, 200, id, refusal.Code, refusal.Message);
        }
        catch (Exception exception) when (exception is not (OperationCanceledException or BadHttpRequestException or Limits.TooManyException))
        {
            log.LogError(exception, "A call failed.");
            await Refuse(context, 200, id, RpcException.InternalError, "The backend failed.");
        }
    }

    private static async Task<JsonDocument> Read(HttpContext context)
    {
        try
        {
            return await JsonDocument.ParseAsync(context.Request.Body, new JsonDocumentOptions { MaxDepth = 16 }, context.RequestAborted);
        }
        catch (JsonException)
        {
            throw new RpcException(RpcException.ParseError, "This is no JSON.");
        }
    }

    /// <summary>As it was written: it only goes back.</summary>
    private static string? Id(JsonElement request) =>
        request.ValueKind == JsonValueKind.Object && request.TryGetProperty("id", out var id) && id.ValueKind is JsonValueKind.Number or JsonValueKind.String
            ? id.GetRawText()
            : null;

    private static (RpcMethods.Method Method, JsonElement Parameters) Parse(JsonElement request, RpcMethods methods)
    {
        if (request.ValueKind != JsonValueKind.Object || Text(request, "jsonrpc") != "2.0" || Text(request, "method") is not { } name)
        {
            throw new RpcException(RpcException.InvalidRequest, "This is no call of JSON-RPC 2.0.");
        }

        request.TryGetProperty("params", out var parameters);
        return (methods.Find(name) ?? throw new RpcException(RpcException.UnknownMethod, "There is no such method."), parameters);
    }

    private static string? Text(JsonElement request, string name)
    {
        try
        {
            return request.TryGetProperty(name, out var text) && text.ValueKind == JsonValueKind.String ? text.GetString() : null;
        }
        catch (InvalidOperationException)
        {
            // Half a character is no text.
            return null;
        }
    }

    private static Task Refuse(HttpContext context, int status, string? id, int code, string message) => Write(context, status, id, writer =>
    {
        writer.WriteStartObject("error");
        writer.WriteNumber("code", code);
        writer.WriteString("message", message);
        writer.WriteEndObject();
    });

    private static async Task Write(HttpContext context, int status, string? id, Action<Utf8JsonWriter> body)
    {
        context.Response.StatusCode = status;
        context.Response.ContentType = "application/json";
        await using var writer = new Utf8JsonWriter(context.Response.BodyWriter);
        writer.WriteStartObject();
        writer.WriteString("jsonrpc", "2.0");
        writer.WritePropertyName("id");
        writer.WriteRawValue(id ?? "null");

        body(writer);
        writer.WriteEndObject();
    }
}
