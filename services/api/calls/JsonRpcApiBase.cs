using System.Text.Json;
using Orvane.Core;
using Zell.Vantor;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Clankers.Services;

/// <summary>Turns typed calls into JSON and the answers back. Subclasses name the methods of the backend.</summary>
public abstract class JsonRpcApiBase(IJsonRpc jsonRpc, string serverUrl)
{
    /// <summary>Calls a method. One of the callbacks comes in a later frame.</summary>
    protected void Invoke<T>(string method, Action<T> onResponse, Action<ErrorResult> onError, params object?[] parameters)
    {
        NativeAllocationsHandler? handler = null;
        jsonRpc.Invoke(serverUrl, method, JsonSerializer.Serialize(parameters), JsonRpcFlag.VANTOR_JSON_RPC_FLAG_NONE, Answer, out handler);

        void Answer(JsonRpcResponse response)
        {
            try
            {
                if (Read<T>(response) is { } result)
                {
                    onResponse(result);
                }
                else
                {
                    onError(ErrorResult.From(
                        response.Result is JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK ? JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR : response.Result,
                        response.Error));
                }
            }
            finally
            {
                handler?.Dispose();
            }
        }
    }

    /// <summary>The result; nothing if there is none, or none that can be read.</summary>
    private static T? Read<T>(JsonRpcResponse response)
    {
        if (response.Result is not JsonRpcResult.VANTOR_JSON_RPC_RESULT_OK)
        {
            return default;
        }

        try
        {
            return VoidResult.Empty is T nothing ? nothing : JsonSerializer.Deserialize<T>(response.Data ?? "");
        }
        catch (JsonException)
        {
            return default;
        }
    }
}
