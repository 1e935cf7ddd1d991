using System.Text.Json;
using Orvane.Core;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Clankers.Services;

public interface IEngineJsonRpcClient
{
    /// <summary>Calls a method that takes one record.</summary>
    IPromise<T> Invoke<T>(string method, params object[] parameters);
}

/// <summary>Calls methods of JSON-RPC 2.0 at one address, without the platform's SDK.</summary>
public sealed class EngineJsonRpcClient : IEngineJsonRpcClient
{
    private readonly string serverUrl;
    private readonly IHttpClient httpClient;

    public EngineJsonRpcClient(string serverUrl, IHttpClient httpClient)
    {
        if (!Uri.TryCreate(serverUrl, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            throw new ArgumentException("Server URL can not be null nor empty nor malformed", nameof(serverUrl));
        }

        this.serverUrl = serverUrl;
        this.httpClient = httpClient;
    }

    public IPromise<T> Invoke<T>(string method, params object[] parameters)
    {
        var result = new Promise<T>();
        var request = new JsonRpcRequestDto("2.0", 0, method, parameters);
        httpClient.Post(serverUrl, JsonSerializer.Serialize(request)).Finished(
            response => Settle(result, response.Text),
            exception => result.Reject(new JsonRpcException(TypeOf(exception), exception.Message)));
        return result;
    }

    private static void Settle<T>(Promise<T> result, string text)
    {
        T? value;
        try
        {
            using var response = JsonDocument.Parse(text);
            if (ErrorOf(response.RootElement) is { Length: > 0 } error)
            {
                result.Reject(new JsonRpcException(JsonRpcErrorType.RpcError, error));
                return;
            }

            value = VoidResult.Empty is T nothing ? nothing : JsonSerializer.Deserialize<T>(response.RootElement.GetProperty("result").GetRawText());
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            result.Reject(new JsonRpcException(JsonRpcErrorType.UnknownError, $"The answer can't be read: {exception.Message}"));
            return;
        }

        result.Resolve(value!);
    }

    /// <summary>Some servers send a text, others an object with one.</summary>
    private static string? ErrorOf(JsonElement response) => !response.TryGetProperty("error", out var error) ? null : error.ValueKind switch
    {
        JsonValueKind.Null => null,
        JsonValueKind.String => error.GetString(),
        JsonValueKind.Object when error.TryGetProperty("message", out var message) && message.ValueKind == JsonValueKind.String => message.GetString(),
        _ => error.GetRawText(),
    };

    private static JsonRpcErrorType TypeOf(Exception exception) => exception switch
    {
        RequestException { IsNetworkError: true } => JsonRpcErrorType.NetworkError,
        RequestException { IsHttpError: true } => JsonRpcErrorType.HttpError,
        _ => JsonRpcErrorType.UnknownError,
    };

    private readonly struct JsonRpcRequestDto(string jsonrpc, int id, string method, object[] parameters)
    {
        public readonly string jsonrpc = jsonrpc;
        public readonly int id = id;
        public readonly string method = method;
        public readonly object[] @params = parameters;
    }
}
